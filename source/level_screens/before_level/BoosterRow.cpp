/*
 * Builds the row of booster cells from the level's list and answers questions about it from the
 * cells themselves, so a booster's stock is read when it is asked for. Show has to run first:
 * until then there are no cells, HasChoice is false and SelectFree finds nothing.
 * PossibleAdRewards narrows the reward table to boosters that SelectFree can then find in the row.
 */
#include "level_screens/before_level/BoosterRow.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "level_screens/before_level/BoosterCell.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoosterRow);

namespace {

constexpr int maxInfinite = 2;

bool IsUnlocked(const WeakRef<BoosterCell>& cell) { return cell->GetStock() != BoosterCell::Stock::Locked; }
bool IsInfinite(const WeakRef<BoosterCell>& cell) { return cell->GetStock() == BoosterCell::Stock::Infinite; }

// `nullptr` if the booster has no cell.
WeakRef<BoosterCell> CellOf(BoostType booster, const std::vector<WeakRef<BoosterCell>>& cells) {
    const auto found = std::ranges::find(cells, booster, [](const auto& cell) { return cell->Kind(); });
    return found == cells.end() ? nullptr : *found;
}

}  // namespace

void BoosterRow::Show(std::span<const BoostType> offered) {
    // Empties the member before destroying the old cells, so a second call starts from an empty
    // row.
    for (const WeakRef<BoosterCell>& old : std::exchange(cells, {})) old->Object().Destroy();
    for (const BoostType booster : offered) {
        if (IsInGameBoostType(booster) || !LoadedGameConfigurations::Instance().boosterConfig->Find(booster)) continue;
        const WeakRef<SceneObject> made = cell.Create(&Object());
        if (!made) return;
        cells.emplace_back(made->Get<BoosterCell>());
        cells.back()->Show(booster);
    }
}

bool BoosterRow::HasChoice() const {
    // Three infinite boosters already make this false, even if a fourth is unlocked and finite.
    return std::ranges::any_of(cells, IsUnlocked) && std::ranges::count_if(cells, IsInfinite) <= maxInfinite;
}

BoosterRewardConfig BoosterRow::PossibleAdRewards() const {
    // Works on a copy, so the shared configuration keeps its entries.
    BoosterRewardConfig draw = Rewards().FreePreBoosterConfig;
    std::erase_if(draw.BoosterProbabilities, [this](const BoostersCountData& entry) {
        const WeakRef<BoosterCell> found = CellOf(entry.BoosterType, cells);
        return entry.Count <= 0 || !found || !IsUnlocked(found) || IsInfinite(found);
    });
    return draw;
}

bool BoosterRow::SelectFree(BoostType booster) {
    const WeakRef<BoosterCell> found = CellOf(booster, cells);
    if (found) found->SelectFree();
    return static_cast<bool>(found);
}

}  // namespace brisklane
