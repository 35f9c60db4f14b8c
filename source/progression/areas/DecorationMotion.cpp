/*
 * Provides what animated decorations need: a player for their clips, the list of parts to animate,
 * and particle effects fitted to a part's picture.
 */
#include "progression/areas/DecorationMotion.h"

#include <cmath>

#include "engine/draw/Image.h"
#include "engine/motion/Particles.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

using namespace engine;

// Ignores players for other clips, such as that of a flower that sways.
ClipPlayer& PlayerOf(SceneObject& object) {
    for (const auto& component : object.Components())
        if (auto* player = dynamic_cast<ClipPlayer*>(component.get());
            player && std::ranges::count(player->clips, "decorations") > 0)
            return *player;
    ClipPlayer& player = object.Add<ClipPlayer>();
    player.clips = {"decorations"};
    return player;
}

std::vector<WeakRef<SceneObject>> PartsOf(SceneObject& decoration) {
    std::vector<WeakRef<SceneObject>> parts;
    for (const auto& child : decoration.Children()) parts.push_back(child.get());
    // A decoration with an image of its own moves as a whole, even if it has children.
    if (parts.empty() || decoration.Get<Image>()) return {&decoration};
    return parts;
}

// One spark for every 20 units of width plus height: 200 x 100 gives 15. Halves go to the even
// number by default, so 30 x 20 gives 2.
int SparkCount(Vec2 size) { return static_cast<int>(std::nearbyint((size.x + size.y) / 20)); }

WeakRef<SceneObject> PlayEffectOn(const SceneObject& part, std::string_view effect, SceneObject& scene) {
    const Image* picture = part.GetInChildren<Image>(true);
    const WeakRef<SceneObject> shine = CreateFromTemplate(effect, &scene);
    // Without a picture there is nothing to fit the effect to, so it is returned as created.
    if (!picture || !shine) return shine;
    const SceneObject& shown = picture->Object();
    // The effect hangs below `scene` and not below the part, so the centre must be converted to
    // world coordinates.
    shine->SetWorldPosition(shown.ToWorld(shown.LocalRect().Center()));
    shine->SetScale(shown.Scale());
    std::vector<Particles*> emitters;
    shine->CollectInChildren(emitters, true);
    for (Particles* emitter : emitters) {
        emitter->SetShape(picture->sprite);
        // Emitters without a burst keep their setting. Shape and burst must be set before `Play`.
        if (emitter->burst > 0) emitter->burst = SparkCount(picture->sprite.Size());
        emitter->Play();
    }
    return shine;
}

}  // namespace brisklane
