#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Follows a won level inside its scene: grants what it pays, shows the stars and leads home.
class LevelRewardPopup : public Component {
public:
    // The player's level has already moved on.
    void InitRewards();

    // --- called by the clips and buttons
    void HideRelevantStars();
    void PlayStarSfx(int starNum);
    void OnCollectButton();

    Ref<SceneObject> starsPanel;
    Ref<Label> coinReward;
    Ref<TextBrisklane> levelText;

private:
    int starsCollected = 0;
};
BOOST_DESCRIBE_STRUCT(LevelRewardPopup, (Component),
                      (starsPanel, coinReward, levelText, HideRelevantStars, PlayStarSfx, OnCollectButton))

}  // namespace brisklane
