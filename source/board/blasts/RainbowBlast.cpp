/*
 * Carries out the blast of a pinwheel. `DetonateRainbow` settles on a colour, shows the charge and
 * starts one `RayGlowDetonate` for each plain piece of that colour. These coroutines share the
 * counter `raysLeft`: each lowers it once its piece has glowed, and all of them wait for 0 before
 * they destroy anything. `DetonateRainbow` waits for the same counter, and only then removes the
 * partner.
 */
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/BlastData.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/BoardCues.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "engine/core/Random.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// In seconds. A blast with a dozen targets is over 1.5 seconds after the swap.
constexpr double windUp = 0.45;
constexpr float timeBetwRays = 0.03f;
constexpr float rayTime = 0.18f;
constexpr float itemGlowTime = 0.3f;
constexpr float explosionDelay = 0.1f;
constexpr double delayEffectRainbow = 0.1;

void PowerupBlasts::TurnIntoPowerup(Item& target, ItemsTypes toType) {
    // The goals have to see the piece before `ChangeType` replaces its old type.
    level.goals->CheckCollectedTarget(target);
    level.score->OnPowerupFormed(toType, target.Object().WorldPosition());
    // A rocket as partner doesn't pass on its own direction: one is drawn for each piece.
    target.nextType = IsTypeStrippedPowerup(toType) ? RandomRocket(Random::Rules()) : toType;
    target.ChangeType(true);
}

// Sends a ray to one piece. All pieces wait for the last ray, and are then destroyed together.
Routine PowerupBlasts::RayGlowDetonate(std::shared_ptr<int> raysLeft, WeakRef<Square> from, WeakRef<Item> target,
                                       int indx, ItemsTypes toType) {
    // Marked before the first wait, because `PiecesOfColor` leaves out pieces that are being
    // destroyed.
    target->SetDestroying(true);
    co_await NextFrame();
    co_await Seconds(timeBetwRays * static_cast<float>(indx));
    // The piece can disappear during any of the waits, so it is checked again after each one.
    if (target)
        level.cues->ShowRainbowRay(from->Position(), target->square->Position(), rayTime,
                                   IsTypePowerup(toType) ? -1 : target->COLOR);
    co_await Seconds(rayTime);

    BoardCues::EffectHandle glow;
    if (target) {
        if (IsTypePowerup(toType)) TurnIntoPowerup(*target, toType);
        glow = level.cues->ShowPieceGlow(target->square->Position());
    }
    co_await Seconds(itemGlowTime);
    // Count down even if the piece is gone. Otherwise, the counter would never reach 0, and the
    // other rays and `DetonateRainbow` would wait forever.
    --*raysLeft;
    while (*raysLeft > 0) co_await NextFrame();

    glow.reset();
    if (!target) co_return;
    level.cues->Play(BoardCue::RainbowPops, target->square->Position());
    target->SetDestroying(false);
    level.hits->DestroyItem(
        *target, {.blastType = eBlastType::Rainbow, .delay = BreakTime(eBlastType::Rainbow), .sendBlockHit = true});
}

std::vector<Item*> PowerupBlasts::PiecesOfColor(int color) const {
    std::vector<Item*> pieces = level.GetItems();
    std::erase_if(pieces, [color](const Item* item) {
        return item->currentType != ItemsTypes::NONE || item->COLOR != color || item->destroying;
    });
    return pieces;
}

Routine PowerupBlasts::DetonateRainbow(WeakRef<Item> rainbow, WeakRef<Item> partner) {
    Item& item = *rainbow;  // safe: this coroutine ends with the piece
    const ItemsTypes toType = partner ? partner->currentType : ItemsTypes::NONE;
    const Item* sample = partner && toType == ItemsTypes::NONE ? partner.Get() : level.GetItemOfMostCommonColor();
    // Without any piece to take a colour from, colour 0 is used.
    const int color = sample ? sample->COLOR : 0;

    BoardCues::EffectHandle charge = level.cues->ShowRainbowCharge(item, toType, color);
    co_await Seconds(windUp);

    // Collected after the wind-up, so that the list matches the board at the moment when the rays
    // start.
    const std::vector<Item*> targets = PiecesOfColor(color);
    const auto raysLeft = std::make_shared<int>(static_cast<int>(targets.size()));
    for (int indx = 0; Item * target : targets)
        level.StartOnBoard(RayGlowDetonate(raysLeft, item.square, target, indx++, toType));
    // With 12 targets, this is 0.1 + 0.3 + 0.18 + 0.36 = 0.94 seconds. The last ray needs about
    // 0.81, and the loop below covers slow frames.
    const float glowTime = explosionDelay + itemGlowTime + rayTime + timeBetwRays * static_cast<float>(targets.size());
    SoundBase::PlayLoop(AudioClip("rainbow_glow"), glowTime);
    co_await Seconds(glowTime);
    while (*raysLeft > 0) co_await NextFrame();

    // A partner that is a power-up gets no ray, because `PiecesOfColor` only returns plain pieces,
    // so it has to be destroyed here.
    if (partner) level.hits->DestroyItem(*partner);
    charge.reset();
    level.cues->Play(BoardCue::RainbowEnds, item.square->Position());
    co_await Seconds(delayEffectRainbow);
}

}  // namespace brisklane
