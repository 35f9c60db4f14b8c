#pragma once

#include <string>
#include <vector>

#include "game/profile/DataContainer.h"
#include "tests/kit/RealBackend.h"

namespace kit {

// Returns another player, who has linked this sign-in, such as "google:bob", and has saved this game on another device.
TestClient Somebody(const std::string& signIn,
                    std::vector<brisklane::DataItem> game = {{"CurrentMatchThreeLevel", "1"}});

}  // namespace kit
