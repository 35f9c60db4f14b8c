#pragma once

#include <boost/describe/enum.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// The home screens. Each number is also the index of the screen's tab.
BOOST_DEFINE_ENUM_CLASS(eGameScreens, HOME, SHOP, MAP, CLAN, LEADERBOARD)

class BaseScreen : public Component {
public:
    eGameScreens gameScreen = eGameScreens::HOME;
    virtual void OnScreenSelected() = 0;
    virtual void OnScreenLeft() {}
};
BOOST_DESCRIBE_STRUCT(BaseScreen, (Component), (gameScreen))

}  // namespace brisklane
