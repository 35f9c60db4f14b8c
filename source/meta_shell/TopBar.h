#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneSingleton.h"

namespace engine {
class Label;
}

namespace brisklane {

using namespace engine;

// The player's lives and coins above the home screens.
class TopBar : public SceneInstance<TopBar, Second::Replaces> {
public:
    void OnLivesButton();
    void UpdateCoins();
    // While coins are on their way the player has more than is shown.
    void ShowCoins(int count);

    Ref<Label> livesText, livesTimeText, coinsText;
    // Where rewards fly.
    Ref<SceneObject> livesIcon, coinsIcon;

    void Start() override;

private:
    void UpdateLives();
};
BOOST_DESCRIBE_STRUCT(TopBar, (Component), (livesText, livesTimeText, coinsText, livesIcon, coinsIcon, OnLivesButton))

}  // namespace brisklane
