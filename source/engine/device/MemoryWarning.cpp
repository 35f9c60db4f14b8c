/*
 * Keeps a list of functions that free memory and calls them in the order of registration.
 * FreeMemory goes through it twice, with a pause between unused and cached memory.
 */
#include "engine/device/MemoryWarning.h"

#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr double secondsBetween = 0.5;

std::vector<std::function<void(Purgeable)>>& Caches() {
    // Never deleted, so it also stays usable while static objects are destroyed.
    static auto& caches = *new std::vector<std::function<void(Purgeable)>>;  // static initialisers may use it first
    return caches;
}

void Free(Purgeable what) {
    for (const auto& free : Caches()) CatchAndLog("freeing memory", [&] { free(what); });
}

}  // namespace

OnLowMemory::OnLowMemory(std::function<void(Purgeable)> free) { Caches().push_back(std::move(free)); }

void FreeUnused() { Free(Purgeable::Unused); }

Task<> FreeMemory() {
    FreeUnused();
    AWAIT(Delay(secondsBetween));
    Free(Purgeable::Cached);
}

}  // namespace engine
