#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/BoardTypes.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// The short pictures of what happens on the board: templates of content/templates/effects. Shows nothing while nobody
// can see the board.
class BlastEffects {
public:
    explicit BlastEffects(LevelManager& level) : level(level) {}

    // At a place of the world, turned by so many degrees. It goes after `seconds`; with 0 whoever asked for it ends it.
    WeakRef<SceneObject> PlayEffect(std::string_view name, Vec2 place, float seconds = 1, float degrees = 0);
    // A plain piece of a colour bursts.
    void ShowBreak(Vec2 place, int color);
    // A layer breaks into what it is made of; `color` is that of the fruit in it. Nothing for no template.
    void ShowShards(const char* shards, Vec2 place, int color, float scale = 1);
    // The flash over a piece that makes room for another.
    void ShowReplace(Vec2 place);
    // One of several templates: a part of them is left out when there are many at once.
    void ShowExplosion(Vec2 place, std::string_view name);
    void StrippedShow(Vec2 place, bool horrizontal);
    // A ray of light that grows from one place to another in so many seconds, then fades.
    void ShowRay(Vec2 from, Vec2 to, float seconds, Color color);

    // The light that goes with the colour of a piece, and with power-ups.
    static Color LightOf(int color);

private:
    // Pieces and layers break in great numbers: their pictures are used again.
    struct Break {
        std::string name;
        WeakRef<SceneObject> picture;
        double busyUntil = 0;
    };
    SceneObject* GetExplBFromPool(std::string_view name);
    // Leaves out these parts of a blast when there are many at once.
    void Thin(const WeakRef<SceneObject>& effect, std::initializer_list<std::string_view> parts);

    LevelManager& level;
    std::vector<Break> breaks;
    double crowdBegan = 0;
    int crowd = 0;
};

}  // namespace brisklane
