/*
 * Plays one clip at a time by handing it to a Playback. Play, CrossFade and Sample all pass
 * through Begin, which looks up the name and falls back to an empty clip, so playback starts in
 * any case. Move then passes on the time of each frame, scaled by `speed`.
 */
#include "engine/motion/ClipPlayer.h"

#include "engine/scene/Describe.h"

namespace engine {

// A clip given to Add hides one of the same name from the files.
std::shared_ptr<const AnimationClip> ClipPlayer::Find(const std::string& name) const {
    const auto own = added.find(name);
    return own != added.end() ? own->second : AnimationClip::Find(clips, name);
}

void ClipPlayer::Begin(const std::string& name, float fade) {
    const auto clip = Find(name);
    current = name;
    playback.Start(clip ? clip : AnimationClip::Missing(name), Object(), fade);
}

void ClipPlayer::Play(const std::string& name) { Begin(name, 0); }
void ClipPlayer::CrossFade(const std::string& name) { Begin(name, crossFadeSeconds); }
void ClipPlayer::Stop() { playback.Stop(); }

void ClipPlayer::Sample(const std::string& name) {
    Play(name);
    playback.Pause();
}

void ClipPlayer::Add(AnimationClip clip) {
    // Copied before the clip is moved away, because the name is still needed as the key.
    std::string name = clip.name;
    added[std::move(name)] = std::make_shared<const AnimationClip>(std::move(clip));
}

bool ClipPlayer::Has(const std::string& name) const { return Find(name) != nullptr; }

float ClipPlayer::Length(const std::string& name) const {
    const auto clip = Find(name);
    return (clip ? clip : AnimationClip::Missing(name))->Length();
}

bool ClipPlayer::IsPlaying(const std::string& name) const { return IsPlaying() && current == name; }

void ClipPlayer::Enabled() {
    AnimatedComponent::Enabled();
    if (!autoPlay.empty()) Play(autoPlay);
}

void ClipPlayer::Move(float seconds) { playback.Advance(seconds * speed); }

DESCRIBE_COMPONENT(ClipPlayer);

}  // namespace engine
