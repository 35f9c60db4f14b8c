/*
 * Turns calls from animation clips into sounds, effects, clip changes and layer changes. A
 * weighted list arrives as text: ReadText splits it into the parallel vectors of AnimProbList,
 * PlayAnimProb draws a random fraction, and At maps it to the name that PlayAnim plays. PlayVFX
 * chooses the position and the rotation of a new effect independently of each other.
 */
#include "game/screen_parts/EffectsHelper.h"

#include <numeric>

#include "engine/core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Describe.h"
#include "engine/scene/ReadText.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(EffectsHelper);

// The last blank separates the weight, so a name may contain blanks itself: "big wave 3" is "big
// wave" with weight 3. The old content is gone even if an entry throws.
void ReadText(std::string_view text, AnimProbList& value) {
    value = {};
    for (const std::string& entry : SplitList(text)) {
        const auto blank = entry.rfind(' ');
        if (blank == entry.npos) throw FormatException("\"" + entry + "\" needs a weight, as in \"wave 1, nod 3\"");
        value.names.push_back(entry.substr(0, blank));
        value.probs.push_back(static_cast<float>(ReadNumber(std::string_view(entry).substr(blank + 1))));
    }
}

// With "wave 1, nod 3", a part of 0.25 gives wanted = 1 and selects wave, while 0.5 gives 2 and
// selects nod. The last name needs no comparison, so rounding can't move the index past the end.
// An empty list throws in `at`, which is why PlayAnimProb checks first.
const std::string& AnimProbList::At(float part) const {
    const float wanted = part * std::accumulate(probs.begin(), probs.end(), 0.0f);
    float sum = 0;
    std::size_t index = 0;
    while (index + 1 < names.size() && (sum += probs[index]) < wanted) ++index;
    return names.at(index);
}

void EffectsHelper::PlaySFX(AudioClip clip) { SoundBase::PlayOneShot(std::move(clip), 1); }

void EffectsHelper::PlayVFX(Template effect) {
    if (!effect) return;
    const SceneObject* parent = Object().Parent();
    // The enum values are the indexes of both tables, so their order must match eVFXTransformUse.
    // Without a parent, the entry for it is the origin and no rotation.
    const Vec2 places[] = {{}, posSpecified, Object().WorldPosition(), parent ? parent->WorldPosition() : Vec2()};
    const float turns[] = {0, rotSpecified, Object().Rotation(), parent ? parent->Rotation() : 0};
    const WeakRef<SceneObject> made = effect.Create();
    if (!made) return;
    made->SetWorldPosition(places[static_cast<std::size_t>(vfxPosUse)]);
    made->SetRotation(turns[static_cast<std::size_t>(vfxRotUse)]);
    Particles::PlayAll(*made);
}

void EffectsHelper::PlayAnim(std::string name) {
    if (auto* player = Object().Get<ClipPlayer>()) player->Play(name);
}

void EffectsHelper::PlayAnimProb(AnimProbList list) {
    if (!list.names.empty()) PlayAnim(list.At(Random::Effects().Value()));
}

void EffectsHelper::DestroyParent() {
    if (SceneObject* parent = Object().Parent()) parent->Destroy();
}

void EffectsHelper::SetSpriteLayer(std::size_t index, SortingLayer layer) {
    if (index < spriteRenderers.size()) spriteRenderers[index]->layer = layer;
}

}  // namespace brisklane
