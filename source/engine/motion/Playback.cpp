#include "engine/motion/Playback.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Playback::Start(std::shared_ptr<const AnimationClip> next, SceneObject& object, float fadeSeconds,
                     SceneObject* answers) {
    LeavePose();
    fade = fadeSeconds;
    faded = 0;
    if (fade <= 0) LetGo(1);

    ++starts;
    clip = std::move(next);
    root = &object;
    caller = answers ? answers : &object;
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
    LeavePose();
    LetGo(1);
}

void Playback::LeavePose() {
    // Two fades in a row: the first ends at once.
    LetGo(1);
    leaving = std::exchange(moved, {});
    std::erase_if(leaving, [](const Moved& one) { return !one.property.IsPose(); });
    for (Moved& one : leaving) one.before = one.property.Get();
}

void Playback::LetGo(float part) {
    for (const Moved& one : leaving) {
        Numbers rest = one.property.Rest();
        for (std::size_t index = 0; index < rest.size(); ++index)
            rest[index] = std::lerp(one.before[index], rest[index], part);
        one.property.Set(rest);
    }
    if (part >= 1) leaving.clear();
}

void Playback::Bind(const AnimationClip::Move& move) {
    SceneObject* object = root->Find(move.object);
    if (!object) object = root->FindDescendant(move.object);
    std::string_view name = move.property;
    Moved one{&move};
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
    std::erase_if(leaving, [&](const Moved& old) { return old.property == one.property; });
    moved.push_back(std::move(one));
}

void Playback::Pose() {
    const float weight = faded < fade ? faded / fade : 1.0f;
    // Hiding the object may stop this playback on the way.
    const int start = starts;
    for (std::size_t at = 0; start == starts && at < moved.size(); ++at) {
        Moved& one = moved[at];
        const AnimationClip::Move& move = *one.move;
        if (one.property.Count() == 0) {
            int key = -1;
            while (key + 1 < static_cast<int>(move.texts.size()) && move.texts[key + 1].time <= time) ++key;
            const bool isNew = key >= 0 && key != one.text;
            one.text = key;
            if (isNew) one.property.SetText(move.texts[key].text);
            continue;
        }
        Numbers now = one.property.Get();
        for (int index = 0; index < one.count; ++index) {
            const Curve& curve = move.curves[std::min<std::size_t>(index, move.curves.size() - 1)];
            const int number = one.first + index;
            now[number] = std::lerp(one.before[number], curve.At(time), weight);
        }
        const Property property = one.property;
        property.Set(now);
    }
}

// False when one of them ended or hid what plays.
bool Playback::CallDue(float until) {
    const std::shared_ptr<const AnimationClip> held = clip;
    const int start = starts;
    while (nextCall < held->calls.size() && held->calls[nextCall].time <= until) {
        const AnimationClip::Call& due = held->calls[nextCall++];
        // Whoever is called finds the object as it is at that moment, and the rest stays due if it is hidden now.
        time = std::max(time, due.time);
        Pose();
        due.call.Call(*caller);
        if (start != starts || !caller || !caller->IsActive()) return false;
    }
    return true;
}

bool Playback::Advance(float seconds) {
    if (!root || !caller) return false;
    // What was begun earlier in this frame has no time behind it yet.
    if (startFrame == Clock::Frame()) seconds = 0;
    const bool fades = faded < fade;
    if (fades) {
        faded = std::min(faded + seconds, fade);
        LetGo(faded / fade);
    }
    if (!playing) {
        if (fades) Pose();  // a short clip that is over before it has faded in
        return false;
    }
    float target = time + seconds;
    for (;;) {
        if (!CallDue(std::min(target, length))) return false;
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
