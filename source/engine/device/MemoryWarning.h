#pragma once

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"

namespace engine {

// The device is short of memory, and may end the game to get some.
struct MemoryWarning : Singleton<MemoryWarning> {
    Event<> given;
};

}  // namespace engine
