#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"

namespace brisklane {

using namespace engine;

// Where the position or rotation of a new effect comes from.
enum class eVFXTransformUse { none, specified, self, parent };
BOOST_DESCRIBE_ENUM(eVFXTransformUse, none, specified, self, parent)

// Animation clips with weights, such as "wave 1, nod 3". One of them is chosen at random.
struct AnimProbList {
    std::vector<std::string> names;
    std::vector<float> probs;

    // Returns the clip at a fraction (0 to 1) of the sum of all weights.
    const std::string& At(float part) const;
};
void ReadText(std::string_view text, AnimProbList& value);

// Functions that the animation clips of an object can call: "PlaySFX(swish_1)", "PlayVFX(effects/dust)", "Destroy".
class EffectsHelper : public Component {
public:
    eVFXTransformUse vfxPosUse = eVFXTransformUse::self;
    eVFXTransformUse vfxRotUse = eVFXTransformUse::none;
    Vec2 posSpecified;
    float rotSpecified = 0;  // degrees
    std::vector<WeakRef<SpriteRenderer>> spriteRenderers;

    void PlaySFX(AudioClip clip);
    // Creates the effect at the top level of the scene. The effect must destroy itself.
    void PlayVFX(Template effect);
    void PlayAnim(std::string name);
    void PlayAnimProb(AnimProbList list);
    void Destroy() { Object().Destroy(); }
    void DestroyParent();
    void SetSpriteLayer(std::size_t index, SortingLayer layer);
    void SetSprite0Layer(SortingLayer layer) { SetSpriteLayer(0, layer); }
    void SetSprite1Layer(SortingLayer layer) { SetSpriteLayer(1, layer); }
    void SetSprite2Layer(SortingLayer layer) { SetSpriteLayer(2, layer); }
    void SetSprite3Layer(SortingLayer layer) { SetSpriteLayer(3, layer); }
};
BOOST_DESCRIBE_STRUCT(EffectsHelper, (Component),
                      (vfxPosUse, vfxRotUse, posSpecified, rotSpecified, spriteRenderers, PlaySFX, PlayVFX, PlayAnim,
                       PlayAnimProb, Destroy, DestroyParent, SetSprite0Layer, SetSprite1Layer, SetSprite2Layer,
                       SetSprite3Layer))

}  // namespace brisklane
