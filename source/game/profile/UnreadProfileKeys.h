#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/core/Singleton.h"

namespace brisklane {

// Profile keys from the option --profile that the game hasn't read yet. If a key is never read, it's probably misspelt.
struct UnreadProfileKeys : engine::Singleton<UnreadProfileKeys> {
    std::set<std::string, std::less<>> keys;
};

}  // namespace brisklane
