/*
 * Stores the reset callbacks of the process and runs them on request, in the order in which they
 * were added.
 */
#include "engine/core/Singleton.h"

#include <utility>
#include <vector>

namespace engine {
namespace {

std::vector<std::function<void()>>& Resets() {
    static auto& resets = *new std::vector<std::function<void()>>;  // static initialisers may use it first
    return resets;
}

}  // namespace

void KeepUntilExit(const void* object) {
    // The vector is never destroyed either, so the pointers in it stay reachable until the process
    // ends.
    static auto& kept = *new std::vector<const void*>;
    kept.push_back(object);
}

OnProcessReset::OnProcessReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }

void ResetSingletons() {
    for (std::size_t index = 0; index < Resets().size(); ++index) Resets()[index]();
}

}  // namespace engine
