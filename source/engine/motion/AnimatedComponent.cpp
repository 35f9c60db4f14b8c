/*
 * Keeps a list of enabled components and moves the active ones once per frame. Enabled adds a
 * component, and MoveAll, registered for the Motion step, drops those that are gone or inactive
 * before it moves the rest.
 */
#include "engine/motion/AnimatedComponent.h"

#include <algorithm>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

std::vector<WeakRef<AnimatedComponent>>& All() {
    static auto& all = *new std::vector<WeakRef<AnimatedComponent>>;
    return all;
}

void MoveAll() {
    Tween::RunFrame();
    auto& all = All();
    std::erase_if(all, [](const WeakRef<AnimatedComponent>& one) { return !one || !one->IsActive(); });
    // Skip components that join during this loop. They start in the next frame.
    const std::size_t count = all.size();
    // Uses an index because a Move that enables another component can make the vector reallocate.
    for (std::size_t index = 0; index < count; ++index) {
        AnimatedComponent* one = all[index].Get();
        // Checked again, as an earlier Move in this loop may have disabled or destroyed this one.
        if (!one || !one->IsActive()) continue;
        try {
            one->Move(one->unscaled ? Clock::UnscaledFrameTime() : Clock::FrameTime());
        } catch (...) {
            LogCurrentException(one->Exists() ? one->Object().Path() + ", motion" : "motion");
        }
    }
}

[[maybe_unused]] const bool atStep = (World::OnFrameStep(FrameStep::Motion, MoveAll), true);

}  // namespace

void AnimatedComponent::Enabled() {
    auto& all = All();
    // A component that is disabled and enabled again between two frames is still listed, and a
    // second entry would move it twice per frame.
    if (std::find(all.begin(), all.end(), this) == all.end()) all.emplace_back(this);
}

}  // namespace engine
