#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/core/Singleton.h"

namespace brisklane {

// Keys that --profile gave a new player, until the game reads them. Those that stay are hardly spelt right.
struct GivenKeys : engine::Singleton<GivenKeys> {
    std::set<std::string, std::less<>> unread;
};

}  // namespace brisklane
