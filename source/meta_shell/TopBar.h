#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace brisklane {

using namespace engine;

// The player's lives and coins above the home screens.
class TopBar : public Component {
public:
    void OnLivesButton();

    Ref<Label> livesText, livesTimeText, coinsText;

    void Start() override;

private:
    void UpdateCounters();
};
BOOST_DESCRIBE_STRUCT(TopBar, (Component), (livesText, livesTimeText, coinsText, OnLivesButton))

}  // namespace brisklane
