#include "engine/device/MemoryWarning.h"

#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr double secondsBetween = 0.5;

std::vector<std::function<void(Needless)>>& Caches() {
    static auto& caches = *new std::vector<std::function<void(Needless)>>;  // static initialisers add to it
    return caches;
}

void Free(Needless what) {
    for (const auto& free : Caches()) Guarded("freeing memory", [&] { free(what); });
}

}  // namespace

AtLowMemory::AtLowMemory(std::function<void(Needless)> free) { Caches().push_back(std::move(free)); }

void FreeUnused() { Free(Needless::Unused); }

Task<> FreeMemory() {
    FreeUnused();
    const Task<> pause = Delay(secondsBetween);
    co_await pause;
    Free(Needless::Cached);
}

}  // namespace engine
