#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace engine {

// Sent when the device is low on memory, and may close the game to free some.
struct MemoryWarning : Singleton<MemoryWarning> {
    Event<> given;
};

enum class Purgeable {
    Unused,  // objects that are no longer used
    Cached,  // objects that can be loaded again
};

// Registers a function that frees the memory of a cache. Define a static object next to the cache:
//
//     const OnLowMemory free([](Purgeable what) { if (what == Purgeable::Cached) known.clear(); });
struct OnLowMemory {
    explicit OnLowMemory(std::function<void(Purgeable)> free);
};

// Frees the unused objects in all caches, for example after a change of scene.
void FreeUnused();
// Like FreeUnused, but half a second later also frees everything that can be loaded again.
Task<> FreeMemory();

}  // namespace engine
