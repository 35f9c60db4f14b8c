#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"

namespace engine {

// Links by which something outside opens the game: an advert, a message, another app.
struct AppLinks : Singleton<AppLinks> {
    std::string launch;                // the one that started the game; "" for none
    Event<const std::string&> opened;  // while the game runs
};

}  // namespace engine
