#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace engine {

// The device is short of memory, and may end the game to get some.
struct MemoryWarning : Singleton<MemoryWarning> {
    Event<> given;
};

enum class Purgeable {
    Unused,  // nobody holds it
    Cached,  // it can be read or fetched again
};

// How a cache gives memory back; a static object beside it:
//
//     const OnLowMemory free([](Purgeable what) { if (what == Purgeable::Cached) known.clear(); });
struct OnLowMemory {
    explicit OnLowMemory(std::function<void(Purgeable)> free);
};

// Has all caches give back what nobody uses: a scene has taken another one's place.
void FreeUnused();
// The same, and half a second later what can be had again.
Task<> FreeMemory();

}  // namespace engine
