/*
 * Drives the gardener at the hub with two skeletons: `animator` idles, reaches and celebrates, and
 * `walker` is shown in its place while she moves. SetState ends the running routines, plays the
 * first animation of the new state, and starts the routine or the walk that continues it.
 * Reaching, entering and rare idles lead back to the idle loop, which keeps choosing its next
 * animation. Walks consist of tweens rather than routines, so they go on when the state changes,
 * until WalkTo replaces them.
 */
#include "meta_shell/home/MetaCharacterController.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(MetaCharacterController);

namespace {

using enum CharacterStates;

const std::string idles[] = {"idle", "idle2", "idle3", "idle4"};
const std::string greeting = "dervo plays with can";
const std::string rareIdles[] = {greeting,      "dervo smoke face", "dervo cool on board",
                                 "dervo music", "dervo music 2",    "food and tummy rub"};
constexpr double overlap = 0.05;  // seconds by which the animations of a reach overlap
constexpr float walkSeconds = 0.58f;
constexpr float leaveSeconds = 0.6f;
constexpr float turnSeconds = 0.05f;
constexpr float calmStart = 0.16f;  // seconds until she sets out
constexpr float hurriedStart = 0.11f;

// How the gardener walks at a certain speed. Lengths are in units of her images.
struct Gait {
    const char* animation;  // takes two steps a second
    float step;
    float maxSpeed;  // per second
};
// Keep these sorted by `maxSpeed`, because WalkTo takes the first gait that is fast enough. The
// infinite limit of the last one guarantees that a gait is found.
constexpr Gait gaits[] = {{"short steps", 90, 500}, {"walk", 190, 1200}, {"run", 240, INFINITY}};
constexpr float maxStepsPerSecond = 14;

bool TossCoin() { return Random::Effects().Range(0, 2) == 0; }

}  // namespace

float MetaCharacterController::Play(const std::string& animation, bool loop) { return animator->Play(animation, loop); }

float MetaCharacterController::SetState(CharacterStates state, eTaskHAlignment hAlignment) {
    // A routine left from the previous state would play its next animation over the new one.
    StopRoutines();
    // AreaComplete doubles the speed, so the other states have to set it back.
    animator->timeScale = 1;
    myState = state;
    float length = 0;
    // Only the length of `start` is returned, not that of the whole reach. With a start of 1
    // second, `hold` begins after 0.95 seconds.
    const auto reach = [&](const std::string& start, const char* hold, const char* back) {
        length = Play(start);
        StartRoutine(Reach(length - overlap, hold, back));
    };
    switch (state) {
        case Idle:
            SetIdle();
            return animator->Length(animator->Current());
        case LowerPartAction:
            LogInfo("SetState {} {}", boost::describe::enum_to_string(state, ""),
                    boost::describe::enum_to_string(hAlignment, ""));
            // The step towards one side is also the way back from the other, so left and right use
            // the same two animations in opposite order.
            if (hAlignment == eTaskHAlignment::Right)
                reach("dervo step B", "low", "dervo step F");
            else if (hAlignment == eTaskHAlignment::Left)
                reach("dervo step F", "low left", "dervo step B");
            else
                reach("idle to low", "low", "low to idle");
            break;
        case MidPartAction:
            // Only the left side has its own animations. Right, centre and none share the others.
            if (hAlignment == eTaskHAlignment::Left)
                reach("idle to mid left", "mid air left", "mid to idle");
            else
                reach(TossCoin() ? "idle to mid" : "idle to mid2", "mid air", "mid to idle");
            break;
        case HighPartAction:
            reach(TossCoin() ? "idle to high" : "idle to high2", "high air", "high to idle");
            break;
        case Exit:
            length = Play("exit");
            WalkTo(PlaceBesideWindow(), length, hurriedStart);
            break;
        case Enter:
            length = Play("enter");
            // The walk and the animation end together, and idling begins at that moment.
            WalkTo(centerAnchorPos->WorldPosition(), length, calmStart);
            StartRoutine(SetNextIdleAnim(length));
            break;
        case AreaComplete:
            animator->timeScale = 2;
            // At double speed, an animation of 4 seconds is over after 2, hence the division
            // below. No routine follows, so she stays in this state, and Greet ignores taps, until
            // SetState is called again.
            length = Play("dervo mural completion");
            Tween::Call(Object(), length / animator->timeScale,
                        [this] { WalkTo(PlaceBesideWindow(), leaveSeconds, calmStart); });
            break;
    }
    return length;
}

// --- idling

void MetaCharacterController::SetIdle() {
    Play(PickAny(Random::Effects(), idles), true);
    StartRoutine(SetNextIdleAnim(Random::Effects().Range(5, 7)));
}

// Each idle animation schedules the next one here. Half of the time, and throughout the first
// tutorials, it is an ordinary one. The state is set because Enter also ends in this routine,
// without passing through SetState again.
Routine MetaCharacterController::SetNextIdleAnim(double wait) {
    co_await Seconds(wait);
    myState = Idle;
    if (TossCoin() || Player().IsFtueRunning())
        SetIdle();
    else
        StartRoutine(SetIdleRare(PickAny(Random::Effects(), rareIdles)));
}

Routine MetaCharacterController::SetIdleRare(std::string animation) {
    co_await Seconds(Play(animation));
    SetDefaultIdle();
}

// Taps during the greeting are ignored, so that they don't restart it and its voice. The routines
// must stop first, or the pending change of idle animation would cut the greeting short.
void MetaCharacterController::Greet() {
    if (myState != Idle || animator->Current() == greeting) return;
    StopRoutines();
    SoundBase::PlayOneShot(AudioClip("voice_Wren"));
    StartRoutine(SetIdleRare(greeting));
}

// --- building

Routine MetaCharacterController::Reach(double begins, std::string hold, std::string back) {
    // The strings are parameters by value, because the routine outlives the call that starts it.
    co_await Seconds(begins);
    co_await Seconds(Play(hold));
    const float length = Play(back);
    HorizontalAignment(eTaskHAlignment::Center);
    co_await Seconds(length);
    SetDefaultIdle();
}

// --- walking

void MetaCharacterController::HorizontalAignment(eTaskHAlignment alignment) {
    // The alignment is used as an index, so the order must match the values of eTaskHAlignment.
    // The empty first place is that of `None`.
    const WeakRef<SceneObject> places[] = {nullptr, leftAnchorPos, centerAnchorPos, rightAnchorPos};
    if (const WeakRef<SceneObject>& place = places[static_cast<int>(alignment)])
        WalkTo(place->WorldPosition(), walkSeconds, calmStart);
}

Vec2 MetaCharacterController::PlaceBesideWindow() const {
    // With the edge at 0 and a width of 200, she stops at -150, at her present height.
    const float edge = Object().Parent()->WorldRect().position.x;
    return {edge - 0.75f * Object().WorldRect().size.x, Object().WorldPosition().y};
}

// With 0.58 and 0.16 seconds, she turns at 0.11, moves from 0.16 to 0.58, and faces the player
// again at 0.63. `seconds` must exceed `delay` by at least 1/14 second, so that the highest number
// of steps below is not less than one.
void MetaCharacterController::WalkTo(Vec2 place, float seconds, float delay) {
    Tween::StopAll(Object());
    // Measured in the local space of `walker`, because the gaits use the units of her images. If
    // she is already there, an interrupted walk may still have to be hidden.
    const float distance = walker->Object().ToLocal(place).x;
    if (std::abs(distance) < 1) return ShowWalking(false);

    const float moving = seconds - delay;
    Tween::Call(Object(), delay - turnSeconds, [this, distance] {
        ShowWalking(true);
        walker->SetSkin(distance < 0 ? "left" : "right");
        walker->Play("turn");
    });
    Tween::Call(Object(), delay, [this, length = std::abs(distance), moving] {
        const Gait& gait =
            *std::ranges::find_if(gaits, [&](const Gait& one) { return length / moving < one.maxSpeed; });
        // Take whole steps, so that she arrives with both feet on the ground.
        const float steps = std::clamp(std::round(length / gait.step), 1.0f, std::floor(maxStepsPerSecond * moving));
        // For 300 units in 0.42 seconds, the speed is 714, which selects "walk". 300 / 190 rounds
        // to 2 steps, which take 1 second at normal speed, so the animation plays about 2.4 times
        // as fast.
        walker->timeScale = steps / 2 / moving;
        walker->Play(gait.animation, true);
    });
    Tween::MoveWorld(Object(), place, moving, {.delay = delay});
    Tween::Call(Object(), seconds, [this] { walker->Play("turn"); });
    Tween::Call(Object(), seconds + turnSeconds, [this] { ShowWalking(false); });
}

void MetaCharacterController::ShowWalking(bool walks) {
    animator->color.a = walks ? 0 : 1;  // its animations continue
    walker->Object().SetActive(walks);
}

}  // namespace brisklane
