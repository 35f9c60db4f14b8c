/*
 * Forwards animation events to SoundBase, where repeats of a clip within `concurrentPlayDelay` are
 * dropped.
 */
#include "game/sound/AnimEventSFX.h"

#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(AnimEventSFX);

void AnimEventSFX::Play(AudioClip ac) { SoundBase::PlayOneShot(std::move(ac), 1); }

}  // namespace brisklane
