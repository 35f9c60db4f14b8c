/*
 * Chooses the next animation of an icon whenever the current one is complete. SetSpecificAnimation
 * replaces the idle animation and switches the actions off, and SetAnimation undoes this if the
 * skeleton lacks the requested name.
 */
#include "game/screen_parts/UIIconAnimation.h"

#include "engine/core/Random.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(UIIconAnimation);

void UIIconAnimation::Start() {
    if (!skeletonAnim) skeletonAnim = Object().Get<Skeleton>();
    SetAnimation(idleAnimName);
}

void UIIconAnimation::SetAnimation(const std::string& name) {
    if (!skeletonAnim) return;
    if (skeletonAnim->Has(name)) {
        skeletonAnim->Play(name);
        return;
    }
    // Nothing is played here. The restored idle animation starts when Update next finds the
    // skeleton complete.
    idleAnimName = defaultIdleAnim;
    UseActionState = defaultActionState;
}

void UIIconAnimation::SetSpecificAnimation(const std::string& name) {
    // Has to be saved before the new values are set, because SetAnimation below may already need
    // to restore them.
    defaultIdleAnim = idleAnimName;
    defaultActionState = UseActionState;
    idleAnimName = name;
    UseActionState = false;
    SetAnimation(name);
}

void UIIconAnimation::Update() {
    if (!skeletonAnim->IsComplete()) return;
    // The comparison with Current keeps an action from directly following another. At 0.1, about
    // one idle animation in ten leads to an action.
    const bool acts =
        UseActionState && skeletonAnim->Current() != actionAnimName && Random::Effects().Value() <= provabilityPerc;
    SetAnimation(acts ? actionAnimName : idleAnimName);
}

}  // namespace brisklane
