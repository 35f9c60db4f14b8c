/*
 * Shows the short visual effects of breaking pieces, explosions, rockets and rays on the board,
 * and does nothing when the level isn't rendered. Breaks and shards come from a pool of reusable
 * images, because many can appear at once; the other effects are created anew through PlayEffect
 * and destroyed when they are over. Explosions and rocket lines also share one count of recent
 * blasts, which strips later ones of some parts.
 */
#include "board/effects/BlastEffects.h"

#include "board/LevelManager.h"
#include "board/PieceColors.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"

namespace brisklane {

constexpr Color powerupLight{0.75f, 0.55f, 1, 1};

constexpr int breakPoolSize = 100;
constexpr double breakTime = 1;
constexpr float longExplosion = 1.5f;
// If there are more blasts than this within `crowdTime` seconds, later ones leave out the parts that already fill the
// board.
constexpr int fullBlasts = 6;
constexpr double crowdTime = 0.5;
constexpr float rayFade = 0.25f;

Color BlastEffects::LightOf(int color) {
    const PieceColor* known = FindColor(color);
    return known ? known->light : powerupLight;
}

// Returns null if nothing is shown, so callers must check. With `seconds` at zero or less no
// removal is scheduled here; ShowRay uses this to fade and destroy its ray itself.
WeakRef<SceneObject> BlastEffects::PlayEffect(std::string_view name, Vec2 place, float seconds, float degrees) {
    if (!level.IsRendered()) return nullptr;
    const WeakRef<SceneObject> effect = CreateFromTemplate(fmt::format("effects/{}", name), level.GameField.Get());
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

// The limit counts images of one name, so shards can't use up the places of breaks. An image taken
// at 5.0 is free again from 6.0; a request at 5.5 makes another one, or gets null once 100 exist.
// A reused image keeps its old state, so callers must set whatever can differ.
SceneObject* BlastEffects::GetExplBFromPool(std::string_view name) {
    const double now = Clock::GameTime();
    // Forget effects that were destroyed with an older board.
    std::erase_if(breaks, [](const Break& one) { return !one.image; });
    auto free =
        std::ranges::find_if(breaks, [&](const Break& one) { return one.name == name && one.busyUntil <= now; });
    if (free == breaks.end()) {
        if (std::ranges::count(breaks, name, &Break::name) >= breakPoolSize) return nullptr;
        const WeakRef<SceneObject> made = CreateFromTemplate(fmt::format("effects/{}", name), level.GameField.Get());
        if (!made) return nullptr;
        free = breaks.insert(breaks.end(), {std::string(name), made});
    }
    free->busyUntil = now + breakTime;
    return free->image.Get();
}

void BlastEffects::ShowBreak(Vec2 place, int color) {
    const PieceColor* known = FindColor(color);
    if (!level.IsRendered() || !known) return;
    SceneObject* image = GetExplBFromPool("break");
    if (!image) return;
    image->SetWorldPosition(place);
    for (const auto& child : image->Children()) {
        child->SetActive(child->name == known->name);
        if (!level.bUsingItemExplB)
            for (const auto& more : child->Children()) more->SetActive(false);
    }
    Particles::PlayAll(*image);
}

void BlastEffects::ShowShards(const char* shards, Vec2 place, int color, float scale) {
    if (!level.IsRendered() || !shards) return;
    SceneObject* image = GetExplBFromPool(fmt::format("shards/{}", shards));
    if (!image) return;
    image->SetWorldPosition(place);
    image->SetScale(scale);
    // A negative colour hides the juice, while an unknown one from zero up gets the light of
    // power-ups.
    if (SceneObject* juice = image->Find("juice")) {
        juice->SetActive(color >= 0);
        juice->Need<Particles>().color = LightOf(color);
    }
    Particles::PlayAll(*image);
}

void BlastEffects::ShowReplace(Vec2 place) { PlayEffect("replace", place); }

void BlastEffects::ShowExplosion(Vec2 place, std::string_view name) {
    SimplifyIfCrowded(PlayEffect(name, place, longExplosion), {"smoke", "rays", "ring"});
}

void BlastEffects::StrippedShow(Vec2 place, bool horrizontal) {
    SimplifyIfCrowded(PlayEffect("rocket_line", place, 1, horrizontal ? 0 : 90), {"beam"});
}

void BlastEffects::SimplifyIfCrowded(const WeakRef<SceneObject>& effect,
                                     std::initializer_list<std::string_view> parts) {
    const double now = Clock::GameTime();
    // The period starts with a blast and doesn't slide. If it starts at 10.0, the seventh effect
    // up to 10.5 is simplified, but one at 10.6 starts a new count. Effects that weren't created
    // don't count.
    if (now - crowdBegan > crowdTime) crowdBegan = now, crowd = 0;
    if (!effect || ++crowd <= fullBlasts) return;
    for (std::string_view part : parts)
        if (SceneObject* object = effect->Find(part)) object->SetActive(false);
}

void BlastEffects::ShowRay(Vec2 from, Vec2 to, float seconds, Color color) {
    const Vec2 direction = to - from;
    const WeakRef<SceneObject> ray =
        PlayEffect("rainbow_ray", from, 0, std::atan2(direction.y, direction.x) * 57.29578f);
    auto* beam = ray ? ray->GetInChildren<SpriteRenderer>() : nullptr;
    if (!beam) return;
    // The length is in world units, but the beam lies inside the scaled game field. A distance of
    // 6 at a field scale of 2 gives a size of 3.
    beam->size.x = Length(direction) / level.GameField->Scale().x;
    beam->color = color;
    // Moves the beam by half its length so that it starts at the ray's origin. Scaling the ray
    // from zero width then makes it grow from `from` towards `to`.
    beam->Object().SetPosition({beam->size.x / 2, 0});
    ray->SetScale({0, 1});
    Tween::Scale(*ray, {1, 1}, seconds,
                 {.end = [ray] { Tween::Fade(*ray, 0, rayFade, {.end = [ray] { ray->Destroy(); }}); }});
}

}  // namespace brisklane
