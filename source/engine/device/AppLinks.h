#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"

namespace engine {

// Links that open the game from outside, for example from an ad, a message or another app.
struct AppLinks : Singleton<AppLinks> {
    std::string launch;                // the link that started the game, or empty
    Event<const std::string&> opened;  // while the game is running
};

}  // namespace engine
