#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/BoardTypes.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// Creates short effects on the board from the templates in content/templates/effects. Does nothing while the board
// isn't rendered.
class BlastEffects {
public:
    explicit BlastEffects(LevelManager& level) : level(level) {}

    // Plays an effect at a position in the world, rotated by `degrees`. It disappears after `seconds`. If `seconds` is
    // 0, the caller must destroy it.
    WeakRef<SceneObject> PlayEffect(std::string_view name, Vec2 place, float seconds = 1, float degrees = 0);
    void ShowBreak(Vec2 place, int color);
    // Shows the debris of a broken layer. `color` is the colour of the fruit inside. Does nothing if `shards` is
    // `nullptr`.
    void ShowShards(const char* shards, Vec2 place, int color, float scale = 1);
    void ShowReplace(Vec2 place);
    // Leaves out parts of the explosion if there are many at the same time.
    void ShowExplosion(Vec2 place, std::string_view name);
    void StrippedShow(Vec2 place, bool horrizontal);
    // Shows a ray of light that grows from one point to another within `seconds`, and then fades.
    void ShowRay(Vec2 from, Vec2 to, float seconds, Color color);

    static Color LightOf(int color);

private:
    // An effect for a breaking piece or layer. These effects are reused, because there are so many of them.
    struct Break {
        std::string name;
        WeakRef<SceneObject> image;
        double busyUntil = 0;
    };
    SceneObject* GetExplBFromPool(std::string_view name);
    // Hides the given parts of an effect if there are many at the same time.
    void SimplifyIfCrowded(const WeakRef<SceneObject>& effect, std::initializer_list<std::string_view> parts);

    LevelManager& level;
    std::vector<Break> breaks;
    double crowdBegan = 0;
    int crowd = 0;
};

}  // namespace brisklane
