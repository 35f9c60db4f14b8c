#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// What the player has reached, for whoever stands on no board yet.
class GARankPanel : public Component {
public:
    Ref<Label> playerNameText, levelText, starsText;

    void Enabled() override { UpdateUI(); }
    void UpdateUI();
};
BOOST_DESCRIBE_STRUCT(GARankPanel, (Component), (playerNameText, levelText, starsText))

}  // namespace brisklane
