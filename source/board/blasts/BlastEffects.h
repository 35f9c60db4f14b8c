#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "board/BoardTypes.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

class LevelManager;

// How a kind of blast travels and shakes what it reaches. Lengths in units of the world, times in seconds.
struct BlastData {
    float mass = 1;
    float springK = 1;
    float dampingK = -1;  // below 0: no swinging on
    float speed = 1;      // 0 or less: everywhere at once
    float intensity = 1;
    float intensityDecay = 0;
    float dislodgePeriod = 0.5f;
    float blastDislodgeWait = 0.2f;
    int radiusRange = 1;
    float surroundingDelay = 0;
};

// The table of blasts, and the short pictures of things that break: templates of content/templates/effects. Shows
// nothing while nobody can see the board.
class BlastEffects {
public:
    explicit BlastEffects(LevelManager& level) : level(level) {}

    // nullptr for a kind without travel and shake.
    const BlastData* GetBlastDataFromType(eBlastType type) const;

    // At a place of the world, turned by so many degrees. It goes after `seconds`; with 0 whoever asked for it ends it.
    Ref<SceneObject> PlayEffect(std::string_view name, Vec2 place, float seconds = 1, float degrees = 0);
    // A plain piece of a colour bursts.
    void ShowBreak(Vec2 place, int color);
    // A layer breaks into what it is made of; `color` is that of the fruit in it. Nothing for no template.
    void ShowShards(const char* shards, Vec2 place, int color = -1, float scale = 1);
    // The flash over a piece that makes room for another.
    void ShowReplace(Vec2 place);
    void ShowExplosion(Vec2 place, ItemsTypes powerup);
    void StrippedShow(Vec2 place, bool horrizontal);
    // A ray of light that grows from one place to another in so many seconds, then fades.
    void ShowRay(Vec2 from, Vec2 to, float seconds, Color color);

    // The light that goes with the colour of a piece, and with power-ups.
    static Color LightOf(int color);

private:
    // Pieces and layers break in great numbers: their pictures are used again.
    struct Break {
        std::string name;
        Ref<SceneObject> picture;
        double busyUntil = 0;
    };
    SceneObject* GetExplBFromPool(std::string_view name);
    // Leaves out these parts of a blast when there are many at once.
    void Thin(const Ref<SceneObject>& effect, std::initializer_list<std::string_view> parts);

    LevelManager& level;
    std::vector<Break> breaks;
    double crowdBegan = 0;
    int crowd = 0;
};

}  // namespace brisklane
