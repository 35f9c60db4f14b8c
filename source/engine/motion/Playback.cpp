/*
 * Plays one clip at a time on an object tree, blending its curves into properties and making its
 * timed calls on the way. Start binds the clip's moves into `moved`, and Advance works from that
 * list. Whatever an earlier clip moved goes to `fadingOut`, which brings the pose back to neutral.
 * A call or a property change can start or stop this same playback, so Start and Stop raise
 * `starts`, and running loops compare it to notice.
 */
#include "engine/motion/Playback.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Playback::Start(std::shared_ptr<const AnimationClip> next, SceneObject& object, float fadeSeconds,
                     SceneObject* newCaller) {
    // This must come before Bind, which reads the present values as the start of the blend.
    // Without a fade, the old pose is already gone by then.
    StartFadeOut();
    fade = fadeSeconds;
    faded = 0;
    if (fade <= 0) FadeOutPose(1);

    ++starts;
    clip = std::move(next);
    root = &object;
    caller = newCaller ? newCaller : &object;
    time = 0;
    length = clip->Length();
    looping = clip->loop;
    playing = true;
    startFrame = Clock::Frame();
    nextCall = 0;
    for (const AnimationClip::Move& move : clip->moves) Bind(move);
    Pose();
}

void Playback::Stop() {
    ++starts;
    playing = false;
    StartFadeOut();
    FadeOutPose(1);
}

void Playback::StartFadeOut() {
    // If another fade is still running, its pose goes on from where it is.
    std::ranges::move(moved, std::back_inserter(fadingOut));
    moved.clear();
    // The `move` pointers in this list may outlive their clip, so read just `property` and
    // `before` from here on.
    std::erase_if(fadingOut, [](const Moved& one) { return !one.property.IsPose(); });
    for (Moved& one : fadingOut) one.before = one.property.Get();
}

void Playback::FadeOutPose(float fraction) {
    for (const Moved& one : fadingOut) {
        Numbers rest = one.property.NeutralValue();
        for (std::size_t index = 0; index < rest.size(); ++index)
            rest[index] = std::lerp(one.before[index], rest[index], fraction);
        one.property.Set(rest);
    }
    if (fraction >= 1) fadingOut.clear();
}

void Playback::Bind(const AnimationClip::Move& move) {
    SceneObject* object = root->Find(move.object);
    if (!object) object = root->FindDescendant(move.object);
    std::string_view name = move.property;
    Moved one{&move};
    // "at.x" gives first 0 and count 1, "at.y" gives first 1. A count of 0 stands for all numbers
    // of the property.
    if (name.ends_with(".x") || name.ends_with(".y")) {
        one.first = name.back() - 'x';
        one.count = 1;
        name.remove_suffix(2);
    }
    if (object) one.property = Property(*object, name);
    if (!one.property || (one.property.Count() > 0 && move.curves.empty())) {
        LogWarning("The clip \"{}\" can't move \"{}\" of {}/{}", clip->name, move.property, root->Path(), move.object);
        return;
    }
    if (one.count == 0) one.count = one.property.Count();
    one.before = one.property.Get();
    // The new clip takes this property over and blends it from `before`, so the fade-out must not
    // write it as well.
    std::erase_if(fadingOut, [&](const Moved& old) { return old.property == one.property; });
    moved.push_back(std::move(one));
}

void Playback::Pose() {
    const float weight = faded < fade ? faded / fade : 1.0f;
    // If a property hides the object, this playback may be stopped during the loop.
    const int start = starts;
    for (std::size_t at = 0; start == starts && at < moved.size(); ++at) {
        Moved& one = moved[at];
        const AnimationClip::Move& move = *one.move;
        if (one.property.Count() == 0) {
            // Finds the last text that is due, or -1 before the first. With texts at 0 and 0.5, a
            // time of 0.6 gives 1.
            int key = -1;
            while (key + 1 < static_cast<int>(move.texts.size()) && move.texts[key + 1].time <= time) ++key;
            const bool isNew = key >= 0 && key != one.text;
            one.text = key;
            if (isNew) one.property.SetText(move.texts[key].text);
            continue;
        }
        Numbers now = one.property.Get();
        for (int index = 0; index < one.count; ++index) {
            // The last curve serves all remaining numbers, so a single curve for "scale" changes x
            // and y alike.
            const Curve& curve = move.curves[std::min<std::size_t>(index, move.curves.size() - 1)];
            const int number = one.first + index;
            now[number] = std::lerp(one.before[number], curve.At(time, looping), weight);
        }
        // Set can stop this playback, which clears `moved` and destroys `one`, so work on a copy.
        const Property property = one.property;
        property.Set(now);
    }
}

// Returns false if a call has stopped the playback or hidden the object.
bool Playback::MakeDueCalls(float until) {
    // A call may replace the clip. This keeps its list of calls alive during the loop.
    const std::shared_ptr<const AnimationClip> held = clip;
    const int start = starts;
    while (nextCall < held->calls.size() && held->calls[nextCall].time <= until) {
        const AnimationClip::Call& due = held->calls[nextCall++];
        // Show the pose at the time of the call first. If the call hides the object, the remaining calls are made
        // later.
        time = std::max(time, due.time);
        Pose();
        due.call.Call(*caller);
        if (start != starts || !caller || !caller->IsActive()) return false;
    }
    return true;
}

bool Playback::Advance(float seconds) {
    if (!root || !caller) return false;
    // A clip that was started in this frame stays at its beginning.
    if (startFrame == Clock::Frame()) seconds = 0;
    const bool fades = faded < fade;
    if (fades) {
        faded = std::min(faded + seconds, fade);
        FadeOutPose(faded / fade);
    }
    if (!playing) {
        if (fades) Pose();  // the clip is shorter than its fade
        return false;
    }
    // With length 1, time 0.9 and 0.3 seconds, the target is 1.2: calls up to 1 are made, then a
    // looping clip begins a new round and runs to 0.2.
    float target = time + seconds;
    for (;;) {
        if (!MakeDueCalls(std::min(target, length))) return false;
        if (target < length) break;
        if (!looping) {
            time = length;
            playing = false;
            Pose();
            return true;
        }
        target -= length;
        time = 0;
        nextCall = 0;
    }
    time = target;
    Pose();
    return false;
}

}  // namespace engine
