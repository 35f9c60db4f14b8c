#pragma once

#include <string>

#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A player's name in a table. It is golden if the player has the season's premium pass.
class PlayerName : public Component {
public:
    void Show(const std::string& name, const std::string& battlePassId);

    WeakRef<Label> plain, golden;
};
BOOST_DESCRIBE_STRUCT(PlayerName, (Component), (plain, golden))

}  // namespace brisklane
