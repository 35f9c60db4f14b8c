/*
 * Changes objects and values over time. Each kind of tween wraps its change in a step function,
 * which Start puts into one global list; RunFrame then calls the steps with an eased fraction
 * until their time is up. Starting a tween changes nothing yet, as the first step comes from
 * RunFrame. If the owner is destroyed or StopAll marks a tween, it is dropped without its `end`
 * call. Steps can therefore hold a plain reference to the object that owns them.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/motion/Property.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

struct TweenRecord {
    WeakRef<const WeakRefTarget> owner;
    float seconds = 0;
    std::function<void(float fraction)> step;
    TweenOptions options;
    float time = 0;
    long bornFrame = 0;
    bool stopped = false;
};

using Records = std::vector<std::unique_ptr<TweenRecord>>;

// The list is created with `new` and never destroyed, so it can still be used while static objects
// are destroyed at exit.
Records& All() {
    static auto& all = *new Records;
    return all;
}

void Advance(TweenRecord& tween) {
    // A tween that was started in this frame stays at its beginning.
    if (tween.bornFrame != Clock::Frame())
        tween.time += tween.options.unscaled ? Clock::UnscaledFrameTime() : Clock::FrameTime();
    // This is negative during the delay. With a delay of 0.5 and a duration of 2, a time of 1
    // gives 0.5, which is a quarter of the way before easing.
    const float passed = tween.time - tween.options.delay;
    if (passed < 0) return;

    // The last step gets exactly 1, whatever the ease and the frame time. With a duration of 0,
    // the first step is also the last, and nothing is divided by 0.
    const bool ends = passed >= tween.seconds;
    const float fraction = ends ? 1.0f : Eased(tween.options.ease, passed / tween.seconds);
    if (tween.step) CatchAndLog("tween", [&] { tween.step(fraction); });
    // The step may have called StopAll, and then `end` must not follow.
    if (!ends || tween.stopped) return;
    tween.stopped = true;
    // The step may also have destroyed the owner, so check it again.
    if (tween.owner && tween.options.end) CatchAndLog("tween", [&] { tween.options.end(); });
}

void Start(const WeakRefTarget& owner, float seconds, std::function<void(float)> step, TweenOptions options) {
    auto made = std::make_unique<TweenRecord>();
    made->owner = &owner;
    made->seconds = seconds;
    made->step = std::move(step);
    made->options = std::move(options);
    made->bornFrame = Clock::Frame();
    All().push_back(std::move(made));
}

// Reads the start value in the first step, after the delay.
void StartVec2(SceneObject& object, Vec2 (SceneObject::*get)() const, void (SceneObject::*set)(Vec2), Vec2 to,
               float seconds, TweenOptions options) {
    Start(
        object, seconds,
        [&object, get, set, to, from = std::optional<Vec2>()](float fraction) mutable {
            // This lets tweens follow each other: a move with a delay of 1 begins where an earlier
            // move of 1 second has arrived.
            if (!from) from = (object.*get)();
            (object.*set)(Lerp(*from, to, fraction));
        },
        std::move(options));
}

void StartNumbers(SceneObject& object, std::string_view property, const Numbers& to, float seconds,
                  TweenOptions options) {
    struct Track {
        Property property;
        Numbers from;
    };
    // The name is copied, because the text behind the view may be gone before the first step.
    Start(
        object, seconds,
        [&object, name = std::string(property), to,
         tracks = std::optional<std::vector<Track>>()](float fraction) mutable {
            // The properties are looked up once. If there are none, the empty list is kept, and
            // the tween runs to its end without effect.
            if (!tracks) {
                tracks.emplace();
                for (const Property& one : Property::FindAll(object, name)) tracks->push_back({one, one.Get()});
            }
            for (const Track& track : *tracks) {
                Numbers now;
                // All four numbers are blended, and Set ignores those that the property doesn't
                // have.
                for (std::size_t index = 0; index < now.size(); ++index)
                    now[index] = std::lerp(track.from[index], to[index], fraction);
                track.property.Set(now);
            }
        },
        std::move(options));
}

// A Bézier curve that is measured in steps, so that an object can move along it at a constant speed.
class MeasuredPath {
public:
    // Adds up the straight distances between 25 points of the curve. The first entry stays 0, and
    // the last is the whole length.
    explicit MeasuredPath(const CubicPath& path) : path(path) {
        for (std::size_t step = 1; step < lengths.size(); ++step)
            lengths[step] = lengths[step - 1] + Distance(Raw(PartOf(step - 1)), Raw(PartOf(step)));
    }
    Vec2 At(float fraction) const {
        // Return the end point itself, so that rounding can't leave the object beside it.
        if (fraction == 1) return path[3];
        const float wanted = fraction * lengths.back();
        // Finds the first length above `wanted`. The clamp keeps an entry before it for next[-1],
        // even if the fraction is below 0 or not below 1.
        const auto next = std::clamp(std::upper_bound(lengths.begin(), lengths.end(), wanted), lengths.begin() + 1,
                                     lengths.end() - 1);
        const float span = *next - next[-1];
        const auto step = static_cast<float>(next - lengths.begin() - 1);
        // If the lengths begin with 0, 2, 6 and 3 is wanted, `next` points to 6, `step` is 1 and
        // the share is (3 - 2) / 4, so t is 1.25 / 24. The check of `span` avoids a division by 0
        // where points coincide.
        return Raw((step + (span > 0 ? (wanted - next[-1]) / span : 0)) / (lengths.size() - 1));
    }

private:
    static float PartOf(std::size_t step) { return static_cast<float>(step) / (steps - 1); }
    Vec2 Raw(float t) const {
        const float rest = 1 - t;
        return path[0] * (rest * rest * rest) + path[1] * (3 * rest * rest * t) + path[2] * (3 * rest * t * t) +
               path[3] * (t * t * t);
    }
    static constexpr std::size_t steps = 25;
    CubicPath path;
    std::array<float, steps> lengths{};
};

// The object jumps to the start of the path in the first step, wherever it was before.
void StartPath(SceneObject& object, void (SceneObject::*set)(Vec2), const CubicPath& path, float seconds,
               TweenOptions options) {
    Start(
        object, seconds,
        [&object, set, track = MeasuredPath(path)](float fraction) { (object.*set)(track.At(fraction)); },
        std::move(options));
}

}  // namespace

void Tween::Move(SceneObject& object, Vec2 to, float seconds, TweenOptions options) {
    StartVec2(object, &SceneObject::Position, &SceneObject::SetPosition, to, seconds, std::move(options));
}
void Tween::MoveWorld(SceneObject& object, Vec2 to, float seconds, TweenOptions options) {
    StartVec2(object, &SceneObject::WorldPosition, &SceneObject::SetWorldPosition, to, seconds, std::move(options));
}
void Tween::FollowWorld(SceneObject& object, const CubicPath& path, float seconds, TweenOptions options) {
    StartPath(object, &SceneObject::SetWorldPosition, path, seconds, std::move(options));
}
void Tween::Scale(SceneObject& object, Vec2 to, float seconds, TweenOptions options) {
    StartVec2(object, &SceneObject::Scale, &SceneObject::SetScale, to, seconds, std::move(options));
}
// Unlike the other targets, `degrees` is relative to the present rotation, so 720 makes two full
// turns.
void Tween::Turn(SceneObject& object, float degrees, float seconds, TweenOptions options) {
    // Add only the difference in each step, so that several turns of the same object add up.
    Start(
        object, seconds,
        [&object, degrees, done = 0.0f](float fraction) mutable {
            // For 90 degrees, a step from fraction 0.4 to 0.5 adds 45 - 36 = 9.
            object.SetRotation(object.Rotation() + degrees * fraction - done);
            done = degrees * fraction;
        },
        std::move(options));
}
void Tween::Tint(SceneObject& object, Color to, float seconds, TweenOptions options) {
    // This changes the alpha too. If a Fade runs on the same color, the tween that was started
    // later wins.
    StartNumbers(object, "color", {to.r, to.g, to.b, to.a}, seconds, std::move(options));
}
void Tween::Fade(SceneObject& object, float alpha, float seconds, TweenOptions options) {
    StartNumbers(object, "alpha", {alpha}, seconds, std::move(options));
}
// The owner is not changed here; it just decides how long the tween lives.
void Tween::Value(const WeakRefTarget& owner, float from, float to, float seconds, std::function<void(float)> step,
                  TweenOptions options) {
    Start(
        owner, seconds, [=, step = std::move(step)](float fraction) { step(std::lerp(from, to, fraction)); },
        std::move(options));
}
void Tween::Call(const WeakRefTarget& owner, float delay, std::function<void()> call, bool unscaled) {
    // Without a step and with a duration of 0, what remains is the `end` call after the delay.
    // Even if the delay is 0, the call comes from RunFrame and not from here.
    Start(owner, 0, {}, {.delay = delay, .unscaled = unscaled, .end = std::move(call)});
}

void Tween::StopAll(const WeakRefTarget& owner) {
    // The tweens are marked and not erased, because a step may call this while RunFrame goes
    // through the list.
    for (const auto& one : All())
        if (one->owner == &owner) one->stopped = true;
}

void Tween::RunFrame() {
    Records& all = All();
    // Skip tweens that are started during this loop.
    const std::size_t count = all.size();
    for (std::size_t index = 0; index < count; ++index) {
        // The list holds pointers, so this reference stays valid if a step starts tweens and the
        // list grows.
        TweenRecord& one = *all[index];
        if (!one.stopped && one.owner) Advance(one);
    }
    // Take ended tweens out of the list before destroying them, because their captures may then start new ones.
    Records ended;
    // The partition is stable, so the tweens stay in the order of their start, and the later of
    // two on the same property still writes last.
    const auto over =
        std::stable_partition(all.begin(), all.end(), [](const auto& one) { return !one->stopped && one->owner; });
    std::move(over, all.end(), std::back_inserter(ended));
    all.erase(over, all.end());
}

}  // namespace engine
