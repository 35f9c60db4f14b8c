#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "engine/core/Random.h"
#include "engine/motion/Figure.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In seconds: a dozen pieces are gone 1.5 after the swap.
constexpr double windUp = 0.45;
constexpr float timeBetwRays = 0.03f;
constexpr float rayTime = 0.18f;
constexpr float itemGlowTime = 0.3f;
constexpr float explosionDelay = 0.1f;
constexpr double delayEffectRainbow = 0.1;
constexpr float explosionTime = 1.5f;

constexpr const char* colorSkins[maxColors] = {"red", "orange", "pink", "blue", "green", "yellow"};

const char* SkinOf(ItemsTypes toType, int color) {
    switch (toType) {
        case ItemsTypes::VERTICAL_STRIPPED:
            return "v_rocket";
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return "h_rocket";
        case ItemsTypes::EXPLOSIVE:
            return "bomb";
        case ItemsTypes::PROPELLER:
            return "propeller";
        default:
            return !IsTypePowerup(toType) && color >= 0 && color < maxColors ? colorSkins[color] : nullptr;
    }
}

void Charge(LevelManager& level, Item& target, ItemsTypes toType) {
    level.goals->CheckCollectedTarget(target);
    level.score->OnPowerupFormed(toType, target.Object().WorldPosition());
    target.nextType =
        IsTypeStrippedPowerup(toType)
            ? static_cast<ItemsTypes>(Random::Rules().Range(static_cast<int>(ItemsTypes::VERTICAL_STRIPPED),
                                                            static_cast<int>(ItemsTypes::HORIZONTAL_STRIPPED) + 1))
            : toType;
    target.ChangeType(true, true);
}

// The ray to one piece. All of them go off together, when the last one glows.
Routine RayGlowDetonate(LevelManager& level, Ref<Item> rainbow, Ref<Item> target, int indx, ItemsTypes toType) {
    target->SetDestroying(true);
    const Vec2 from = rainbow->square->Position();
    co_await NextFrame();
    co_await Seconds(timeBetwRays * static_cast<float>(indx));
    if (target) {
        SoundBase::PlayOneShot(AudioClip("rainbow_ray"), 1);
        const int light = IsTypePowerup(toType) ? -1 : target->COLOR;
        level.effects->ShowRay(from, target->square->Position(), rayTime, BlastEffects::LightOf(light));
    }
    co_await Seconds(rayTime);

    Ref<SceneObject> glow;
    if (target) {
        if (IsTypePowerup(toType)) Charge(level, *target, toType);
        glow = level.effects->PlayEffect("rainbow_glow", target->square->Position(), 0);
    }
    co_await Seconds(itemGlowTime);
    if (rainbow) --rainbow->nDestroyColorRays;
    while (rainbow && rainbow->nDestroyColorRays > 0) co_await NextFrame();

    if (glow) glow->Destroy();
    if (!target) co_return;
    SoundBase::PlayOneShot(AudioClip("rainbow_pop"), 1);
    level.effects->PlayEffect("rainbow_pop", target->square->Position());
    target->SetDestroying(false);
    target->DestroyItem({.blastType = eBlastType::Rainbow, .sendBlockHit = true});
}

}  // namespace

std::vector<Square*> PowerupBlasts::DestroyColor(Item& rainbow, int color, bool dryRun, ItemsTypes toType) {
    std::vector<Ref<Item>> targets;
    for (Item* item : level.GetItems())
        if (!item->Destroying() && !IsIngredientOrSpecial(item->currentType) && !IsTypePowerup(item->currentType) &&
            item->COLOR == color)
            targets.emplace_back(item);
    std::vector<Square*> cells;
    for (const Ref<Item>& target : targets) cells.push_back(target->square.Get());
    if (dryRun) return cells;
    rainbow.nDestroyColorRays = static_cast<int>(targets.size());
    for (int indx = 0; const Ref<Item>& target : targets)
        level.StartOnBoard(RayGlowDetonate(level, &rainbow, target, indx++, toType));
    return cells;
}

Routine PowerupBlasts::DetonateRainbow(Item& item) {
    const Item* partner = item.DestroyColor_ItemSwapped.Get();
    const ItemsTypes toType = partner ? partner->currentType : ItemsTypes::NONE;
    const Item* sample = partner && toType == ItemsTypes::NONE ? partner : level.GetItemOfMostCommonColor();
    const int color = sample ? sample->COLOR : 0;

    const Vec2 place = item.square->Position();
    const Ref<SceneObject> show = level.effects->PlayEffect("rainbow_blast", place, 0);
    if (Figure* figure = show ? show->GetInChildren<Figure>() : nullptr) {
        item.SetVisible(false);
        if (const char* skin = SkinOf(toType, color)) figure->SetSkin(skin);
        figure->Play("rainbow_blast");
        figure->Queue("rainbow_shine", true);
    }
    co_await Seconds(windUp);

    const std::size_t rays = DestroyColor(item, color, false, toType).size();
    const float glowTime = explosionDelay + itemGlowTime + rayTime + timeBetwRays * static_cast<float>(rays);
    SoundBase::PlayLoop(AudioClip("rainbow_glow"), glowTime);
    co_await Seconds(glowTime);
    while (item.nDestroyColorRays > 0) co_await NextFrame();

    if (const Ref<Item> swapped = std::exchange(item.DestroyColor_ItemSwapped, nullptr)) swapped->DestroyItem();
    SoundBase::PlayOneShot(AudioClip("rainbow_explosion"));
    if (show) show->Destroy();
    level.effects->PlayEffect("rainbow", place, explosionTime);
    level.fieldAnim->ShakeGrid(ItemsTypes::RAINBOW, 0);
    co_await Seconds(delayEffectRainbow);
}

}  // namespace brisklane
