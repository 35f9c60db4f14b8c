/*
 * Turns plain pieces into power-ups for boosters chosen before the level, for continue offers and
 * for gifts. `SetBoost` does the placing: it looks the kind up in `powerups` and converts random
 * pieces. The boosters chosen before the level take a longer path, from `corSetPreBoosts` through
 * `SetPreBoosts` to `Place`, which spaces out the placements, splits combined kinds and charges
 * the player. The other callers use `SetBoost` directly, without a charge.
 */
#include "board/boosters/PlacedBoosts.h"

#include <fmt/ranges.h>

#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/boosters/BoostProducts.h"
#include "board/boosters/Boosters.h"
#include "board/cascade/Cascade.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/interfaces/PlayerState.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "engine/core/Random.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/OwnDocument.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/RewardsData.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float preboostCreationDelay = 0.4f;
constexpr float betweenPlacements = 0.5f;

struct Pair {
    BoostType kind;
    BoostType first;
    BoostType second;
};
// `SetBoost` doesn't know these combined kinds, because they aren't in `powerups`, so `Place` has
// to split them. Firecracker_Stripe, for example, places its Propeller pieces first and its
// Stripes pieces half a second later.
constexpr Pair pairs[] = {
    {BoostType::Firecracker_Stripe, BoostType::Propeller, BoostType::Stripes},
    {BoostType::Firecracker_Explosive, BoostType::Propeller, BoostType::Explosive},
    {BoostType::Firecracker_Rainbow, BoostType::Propeller, BoostType::Rainbow},
    {BoostType::Firecracker_TNT, BoostType::Propeller, BoostType::TNTs},
    {BoostType::Stripes_Explosive, BoostType::Stripes, BoostType::Explosive},
    {BoostType::Stripes_Rainbow, BoostType::Stripes, BoostType::Rainbow},
    {BoostType::Stripes_TNT, BoostType::Stripes, BoostType::TNTs},
    {BoostType::Explosive_Rainbow, BoostType::Explosive, BoostType::Rainbow},
    {BoostType::Explosive_TNT, BoostType::Explosive, BoostType::TNTs},
};

struct Powerup {
    BoostType kind;
    ItemsTypes itemType;
    ItemsTypes alternativeType;  // as likely as `itemType`
    // True if placing several pieces uses up only one booster. Other kinds use up one booster for each piece.
    bool costsOnce = false;
};
constexpr Powerup powerups[] = {
    {BoostType::Explosive, ItemsTypes::EXPLOSIVE, ItemsTypes::EXPLOSIVE},
    {BoostType::Stripes, ItemsTypes::HORIZONTAL_STRIPPED, ItemsTypes::VERTICAL_STRIPPED, true},
    {BoostType::Rainbow, ItemsTypes::RAINBOW, ItemsTypes::RAINBOW},
    {BoostType::Propeller, ItemsTypes::PROPELLER, ItemsTypes::PROPELLER},
    {BoostType::TNTs, ItemsTypes::TNT, ItemsTypes::TNT},
};

// Warns about continue offers that contain a booster which `SetBoost` would ignore or which has no
// entry in `boosterConfig`. `row` counts from 0, so a warning about the third offer names entry 2.
const DocumentCheck check("REWARDS_BOX_CONFIG", [] {
    const auto& documents = LoadedGameConfigurations::Instance();
    std::vector<int> known;  // boosters that are placed on the board, and have an image for the offer
    for (const Powerup& powerup : powerups)
        if (documents.boosterConfig->Find(powerup.kind)) known.push_back(static_cast<int>(powerup.kind));
    for (int row = 0; const ContinueConfigNew& offer : documents.rewardConfig->ExtraMovesConfig.ContinueConfigList) {
        for (const auto* boosters : {&offer.BoostersWithCoins, &offer.BoostersWithAds})
            for (const auto& [kind, count] : *boosters)
                if (std::ranges::count(known, static_cast<int>(kind)) == 0)
                    LogWarning("ExtraMovesConfig.ContinueConfigList[{}]: nobody would get booster {}; there are {}",
                               row, static_cast<int>(kind), fmt::join(known, ", "));
        ++row;
    }
});

}  // namespace

void PlacedBoosts::TurnInto(Item& piece, ItemsTypes powerup, bool pregameBoost) {
    piece.nextType = powerup;
    piece.ChangeType(false, pregameBoost);
}

// A kind that isn't in `powerups` changes nothing and returns false. So does a board without
// suitable pieces, and `Place` relies on that to avoid charging for nothing.
bool PlacedBoosts::SetBoost(BoostType kind, int count, int forcedSubType, bool pregameBoost) {
    const auto powerup = std::ranges::find(powerups, kind, &Powerup::kind);
    if (powerup == std::end(powerups)) return false;
    const std::vector<Item*> pieces = level.GetRandomItems(count, true);
    for (Item* piece : pieces) {
        // Only a kind with two different types, the rockets, needs a random choice. It is made for
        // each piece, so two rockets from one call can point in different directions. An Explosive
        // with `forcedSubType` -1 skips the choice, keeps -1 and therefore gets `itemType`.
        const bool isOpen = forcedSubType < 0 && powerup->itemType != powerup->alternativeType;
        const int subType = isOpen ? Random::Rules().Range(0, 2) : forcedSubType;
        const ItemsTypes type = subType <= 0 ? powerup->itemType : powerup->alternativeType;
        TurnInto(*piece, type, pregameBoost);
        // Only boosters from before the level are reported to the difficulty here. Rockets are
        // reported with the direction that was chosen, not with the booster kind.
        if (pregameBoost) level.difficulty->UpdatePrelevelPowerupPLUODelta(type);
    }
    return !pieces.empty();
}

std::vector<Item*> PlacedBoosts::SetTypeByColor(int color, ItemsTypes nextType, bool bDryRun) {
    const std::vector<Item*> itemsMorphed = level.blasts->PiecesOfColor(color);
    // A dry run has to leave before anything is marked or destroyed.
    if (bDryRun) return itemsMorphed;
    if (nextType == ItemsTypes::NONE) {
        for (Item* item : itemsMorphed) level.hits->DestroyItem(*item, {.explEffect = true});
        // Destroyed pieces leave gaps, so this branch starts a cascade. The branch below only
        // changes types and leaves any cascade to the caller.
        level.cascade->FindMatches();
        return itemsMorphed;
    }
    for (Item* item : itemsMorphed) {
        // Whichever rocket type the caller passes, each piece gets a random direction of its own.
        item->nextType = IsTypeStrippedPowerup(nextType) ? RandomRocket(Random::Rules()) : nextType;
        item->ChangeType(true);
    }
    return itemsMorphed;
}

// `PreGameInfiniteBoostersList` isn't checked, because it places nothing itself. It only decides
// which of the chosen boosters are free of charge.
bool PlacedBoosts::HasPreBoosts() const {
    return !MetaIngameDataBridge::Instance().PreGameBoosterList.empty() ||
           MetaIngameDataBridge::Instance().FreeBooster != BoostType::None;
}

Routine PlacedBoosts::corSetPreBoosts(float delay) {
    if (!HasPreBoosts()) co_return;
    co_await Seconds(preboostCreationDelay + delay);
    co_await SetPreBoosts();
}

Routine PlacedBoosts::SetPreBoosts() {
    MetaIngameDataBridge& chosen = MetaIngameDataBridge::Instance();
    // Empty the lists first, so that no booster is placed twice.
    const std::vector<BoostType> kinds = std::exchange(chosen.PreGameBoosterList, {});
    for (BoostType kind : kinds) level.boosters->boostersUsedList[kind] = 1;
    // Fill this list before the placing loop below, which reads it to decide whether a booster is
    // paid for.
    for (BoostType kind : std::exchange(chosen.PreGameInfiniteBoostersList, {}))
        level.boosters->infiniteBoostersUsedList[kind] = 1;
    // The free booster is placed last and never charged. It is taken out of the bridge before the
    // first wait, like the lists, so that a second call finds nothing to place.
    const BoostType free = std::exchange(chosen.FreeBooster, BoostType::None);

    for (BoostType kind : kinds) co_await Place(kind, !level.boosters->infiniteBoostersUsedList.contains(kind));
    if (free == BoostType::None) co_return;
    level.boosters->boostersUsedList[free] = 1;
    co_await Place(free, false);
}

Routine PlacedBoosts::Place(BoostType kind, bool paid) {
    if (const auto pair = std::ranges::find(pairs, kind, &Pair::kind); pair != std::end(pairs)) {
        SetBoost(pair->first, BoostProducts::CountOf(kind, 0), -1, true);
        co_await Seconds(betweenPlacements);
        // Use up the booster only if its second kind was placed.
        if (SetBoost(pair->second, BoostProducts::CountOf(kind, 1), -1, true) && paid) Spend(kind);
        co_await Seconds(betweenPlacements);
        co_return;
    }
    const auto powerup = std::ranges::find(powerups, kind, &Powerup::kind);
    const bool costsOnce = powerup != std::end(powerups) && powerup->costsOnce;
    for (int left = BoostProducts::CountOf(kind, 0); left > 0; --left) {
        // With a count of 3, `left` runs through 3, 2 and 1. A kind with `costsOnce` is charged
        // only at 1, and other kinds are charged after each piece that was really placed.
        if (SetBoost(kind, 1, -1, true) && paid && (!costsOnce || left == 1)) Spend(kind);
        co_await Seconds(betweenPlacements);
    }
}

// Takes the booster from the player's stock, counts it for this level and logs it. These steps
// belong together, so charge through this method and only after a successful placement.
void PlacedBoosts::Spend(BoostType kind) {
    PlayerState::Get().SpendBooster(kind);
    MetaIngameDataBridge::Instance().UpdateBoosterUsed(kind, 1);
    LevelAnalytics::Get().LogBoosterUse(kind);
}

// The default arguments apply here: rockets get a random direction, and the difficulty isn't told
// about the pieces.
void PlacedBoosts::SetContinueBoosts(const std::vector<ExtraMoveBooster>& boosts) {
    for (const ExtraMoveBooster& boost : boosts) SetBoost(boost.Booster, boost.Count);
}

void PlacedBoosts::SetAdRewardBoosts(int total) {
    // Each round picks anew, so the same kind can come up several times. The check for an empty
    // list ends the loop before `PickAny` would have nothing to choose from.
    for (int given = 0; given < total && !AdRewardBoosts.empty(); ++given)
        SetBoost(PickAny(Random::Rules(), AdRewardBoosts), 1);
}

void PlacedBoosts::SetAdRewardPowerups(const std::vector<BoostType>& kinds) {
    for (const BoostType kind : kinds) SetBoost(kind, 1);
}

}  // namespace brisklane
