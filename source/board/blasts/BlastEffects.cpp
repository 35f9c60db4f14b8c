/*
 * Shows the pictures of blasts and breaking pieces, each made from a template as a child of the
 * board. `PlayEffect` makes a new object for each call, while breaks and shards take their
 * pictures from a pool. Explosions and rocket lines also pass through `Thin`, which counts them
 * together and strips the later ones when many come at once. The blast data and the lights of the
 * piece colours are constant tables.
 */
#include "board/blasts/BlastEffects.h"

#include "board/LevelManager.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"

namespace brisklane {

namespace {

struct BlastKind {
    eBlastType type;
    BlastData data;
};
constexpr BlastKind blastKinds[] = {
    {eBlastType::Propeller,
     {.springK = 500, .dampingK = 14, .speed = 10, .intensity = 3, .intensityDecay = 0.8f, .blastDislodgeWait = 0.02f}},
    {eBlastType::Explosive,
     {.springK = 500, .dampingK = 12, .speed = 12, .intensity = 6, .intensityDecay = 1.2f, .blastDislodgeWait = 0.04f}},
    // As fast as the rockets that are seen.
    {eBlastType::VDestroyer,
     {.springK = 500, .dampingK = 14, .speed = 14, .intensity = 3, .intensityDecay = 0.3f, .blastDislodgeWait = 0.02f}},
    {eBlastType::HDestroyer,
     {.springK = 500, .dampingK = 14, .speed = 14, .intensity = 3, .intensityDecay = 0.3f, .blastDislodgeWait = 0.02f}},
    {eBlastType::TNT,
     {.springK = 400, .dampingK = 10, .speed = 12, .intensity = 8, .intensityDecay = 1.2f, .blastDislodgeWait = 0.04f}},
    {eBlastType::Explosive_Explosive,
     {.springK = 400,
      .dampingK = 10,
      .speed = 10,
      .intensity = 9,
      .intensityDecay = 1.2f,
      .dislodgePeriod = 0.7f,
      .blastDislodgeWait = 0.06f,
      .radiusRange = 4}},
    {eBlastType::Rainbow, {.speed = 0, .intensity = 0, .blastDislodgeWait = 0.04f}},
    // A wave over the whole board.
    {eBlastType::Rainbow_Rainbow,
     {.springK = 400, .dampingK = 12, .speed = 9, .intensity = 6, .intensityDecay = 0.5f, .blastDislodgeWait = 0.1f}},
};

struct PieceLight {
    const char* name;
    Color light;
};
// Indexed by colour number. The names must match the children of the `break` template, because
// `ShowBreak` compares them.
constexpr PieceLight pieceLights[maxColors] = {
    {"red", {1, 0.45f, 0.4f, 1}},  {"orange", {1, 0.65f, 0.25f, 1}},  {"pink", {1, 0.6f, 0.82f, 1}},
    {"blue", {0.42f, 0.7f, 1, 1}}, {"green", {0.55f, 0.9f, 0.4f, 1}}, {"yellow", {1, 0.9f, 0.35f, 1}},
};
constexpr Color powerupLight{0.75f, 0.55f, 1, 1};

constexpr int breakPoolSize = 100;
constexpr double breakTime = 1;
constexpr float longExplosion = 1.5f;
// Of more blasts than this within so many seconds, the later ones leave out what already fills the board.
constexpr int fullBlasts = 6;
constexpr double crowdTime = 0.5;
constexpr float rayFade = 0.25f;

}  // namespace

const BlastData* BlastEffects::GetBlastDataFromType(eBlastType type) const {
    const auto found = std::ranges::find(blastKinds, type, &BlastKind::type);
    return found == std::end(blastKinds) ? nullptr : &found->data;
}

Color BlastEffects::LightOf(int color) {
    return color >= 0 && color < maxColors ? pieceLights[color].light : powerupLight;
}

// Returns an empty reference if the level isn't seen or the template can't be made, so callers
// must test it.
Ref<SceneObject> BlastEffects::PlayEffect(std::string_view name, Vec2 place, float seconds, float degrees) {
    if (!level.IsSeen()) return nullptr;
    const Ref<SceneObject> effect = CreateFromTemplate(fmt::format("effects/{}", name), level.GameField.Get());
    if (!effect) return nullptr;
    effect->SetWorldPosition(place);
    effect->SetRotation(degrees);
    Particles::PlayAll(*effect);
    if (seconds > 0)
        Tween::Call(*effect, seconds, [effect] {
            if (effect) effect->Destroy();
        });
    return effect;
}

// Takes the first picture of this name whose time is up, or makes one. If `breakPoolSize` pictures
// of the name are all busy, it returns null, and the caller shows nothing. A picture taken at 10
// seconds is free again at 11, so a longer effect could be cut short by its next use.
SceneObject* BlastEffects::GetExplBFromPool(std::string_view name) {
    const double now = Clock::GameTime();
    // They have gone with an older board.
    std::erase_if(breaks, [](const Break& one) { return !one.picture; });
    auto free =
        std::ranges::find_if(breaks, [&](const Break& one) { return one.name == name && one.busyUntil <= now; });
    if (free == breaks.end()) {
        if (std::ranges::count(breaks, name, &Break::name) >= breakPoolSize) return nullptr;
        const Ref<SceneObject> made = CreateFromTemplate(fmt::format("effects/{}", name), level.GameField.Get());
        if (!made) return nullptr;
        free = breaks.insert(breaks.end(), {std::string(name), made});
    }
    free->busyUntil = now + breakTime;
    return free->picture.Get();
}

void BlastEffects::ShowBreak(Vec2 place, int color) {
    if (!level.IsSeen() || color < 0 || color >= maxColors) return;
    SceneObject* picture = GetExplBFromPool("break");
    if (!picture) return;
    picture->SetWorldPosition(place);
    // A reused picture still shows its last colour, so each child is switched on or off
    // explicitly.
    for (const auto& child : picture->Children()) {
        child->SetActive(child->name == pieceLights[color].name);
        if (!level.bUsingItemExplB)
            for (const auto& more : child->Children()) more->SetActive(false);
    }
    Particles::PlayAll(*picture);
}

void BlastEffects::ShowShards(const char* shards, Vec2 place, int color, float scale) {
    if (!level.IsSeen() || !shards) return;
    SceneObject* picture = GetExplBFromPool(fmt::format("shards/{}", shards));
    if (!picture) return;
    picture->SetWorldPosition(place);
    // Set even for a scale of 1, because a reused picture keeps the scale of its last use.
    picture->SetScale(scale);
    if (SceneObject* juice = picture->Find("juice")) {
        juice->SetActive(color >= 0);
        juice->Get<Particles>()->color = LightOf(color);
    }
    Particles::PlayAll(*picture);
}

void BlastEffects::ShowReplace(Vec2 place) { PlayEffect("replace", place); }

void BlastEffects::ShowExplosion(Vec2 place, ItemsTypes powerup) {
    Thin(PlayEffect(powerup == ItemsTypes::TNT ? "tnt" : "bomb", place, longExplosion), {"smoke", "rays", "ring"});
}

void BlastEffects::StrippedShow(Vec2 place, bool horrizontal) {
    Thin(PlayEffect("rocket_line", place, 1, horrizontal ? 0 : 90), {"beam"});
}

// The count starts anew with the first call more than `crowdTime` after the current period began;
// calls in between don't extend it. If eight effects fall into one period, six play in full, and
// the seventh and eighth lose the given parts. Effects that weren't created don't count.
void BlastEffects::Thin(const Ref<SceneObject>& effect, std::initializer_list<std::string_view> parts) {
    const double now = Clock::GameTime();
    if (now - crowdBegan > crowdTime) crowdBegan = now, crowd = 0;
    if (!effect || ++crowd <= fullBlasts) return;
    for (std::string_view part : parts)
        if (SceneObject* object = effect->Find(part)) object->SetActive(false);
}

void BlastEffects::ShowRay(Vec2 from, Vec2 to, float seconds, Color color) {
    const Vec2 way = to - from;
    // `atan2` gives radians, and the factor turns them into degrees: a ray straight along +y has
    // 1.5708, so 90. With 0 seconds, the ending is left to the tweens below.
    const Ref<SceneObject> ray = PlayEffect("rainbow_ray", from, 0, std::atan2(way.y, way.x) * 57.29578f);
    auto* beam = ray ? ray->GetInChildren<SpriteRenderer>() : nullptr;
    if (!beam) return;
    // The ray is a child of `GameField`, whose scale applies to it as well. A distance of 3 at a
    // scale of 0.5 needs a length of 6.
    beam->size.x = Length(way) / level.GameField->Scale().x;
    beam->color = color;
    // Moving the beam by half its length puts its near end on `from`. Scaling it up from 0 then
    // makes it grow from there instead of from its middle.
    beam->Object().SetPosition({beam->size.x / 2, 0});
    ray->SetScale({0, 1});
    Tween::Scale(*ray, {1, 1}, seconds,
                 {.end = [ray] { Tween::Fade(*ray, 0, rayFade, {.end = [ray] { ray->Destroy(); }}); }});
}

}  // namespace brisklane
