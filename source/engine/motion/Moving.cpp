/*
 * Moves every active object in a shared list once per frame, after the tweens. Enabled puts an
 * object on the list, and MoveAll drops it once it is gone or inactive.
 */
#include "engine/motion/Moving.h"

#include <algorithm>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

std::vector<Ref<Moving>>& All() {
    // Never destroyed, so it stays usable while other static objects are destroyed at exit.
    static auto& all = *new std::vector<Ref<Moving>>;
    return all;
}

void MoveAll() {
    Tween::RunFrame();
    auto& all = All();
    std::erase_if(all, [](const Ref<Moving>& one) { return !one || !one->IsActive(); });
    // Those that join meanwhile begin in the next frame.
    const std::size_t count = all.size();
    for (std::size_t index = 0; index < count; ++index) {
        // Read by index, since Move may enable other objects and make the vector grow.
        Moving* one = all[index].Get();
        if (!one || !one->IsActive()) continue;
        try {
            one->Move(one->unscaled ? Clock::UnscaledFrameTime() : Clock::FrameTime());
        } catch (...) {
            LogCaught(one->Exists() ? one->Object().Path() + ", motion" : "motion");
        }
    }
}

[[maybe_unused]] const bool atStep = (World::AtStep(FrameStep::Motion, MoveAll), true);

}  // namespace

void Moving::Enabled() {
    auto& all = All();
    // An object that was hidden and shown again between two frames is still listed, and a second
    // entry would move it twice.
    if (std::find(all.begin(), all.end(), this) == all.end()) all.emplace_back(this);
}

}  // namespace engine
