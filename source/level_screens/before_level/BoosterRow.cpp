#include "level_screens/before_level/BoosterRow.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/RewardsData.h"
#include "level_screens/before_level/BoosterCell.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoosterRow);

namespace {

constexpr int mostInfinite = 2;

bool IsUnlocked(const Ref<BoosterCell>& cell) { return cell->GetStock() != BoosterCell::Stock::Locked; }
bool IsInfinite(const Ref<BoosterCell>& cell) { return cell->GetStock() == BoosterCell::Stock::Infinite; }

// What the configuration draws from, as far as it can be used now.
BoosterRewardConfig DrawAmong(const std::vector<Ref<BoosterCell>>& cells) {
    BoosterRewardConfig draw = LoadedGameConfigurations::Instance().rewardConfig->FreePreBoosterConfig;
    std::erase_if(draw.BoosterProbabilities, [&cells](const BoostersCountData& entry) {
        const auto found = std::ranges::find(cells, entry.BoosterType, [](const auto& cell) { return cell->Kind(); });
        return entry.Count <= 0 || found == cells.end() || !IsUnlocked(*found) || IsInfinite(*found);
    });
    return draw;
}

}  // namespace

void BoosterRow::Show(std::span<const BoostType> offered) {
    for (const Ref<BoosterCell>& old : std::exchange(cells, {})) old->Object().Destroy();
    for (const BoostType booster : offered) {
        if (IsInGameBoostType(booster) || !LoadedGameConfigurations::Instance().boosterConfig->Find(booster)) continue;
        const Ref<SceneObject> made = cell.Create(&Object());
        if (!made) return;
        cells.emplace_back(made->Get<BoosterCell>());
        cells.back()->Show(booster);
    }
}

bool BoosterRow::HasChoice() const {
    return std::ranges::any_of(cells, IsUnlocked) && std::ranges::count_if(cells, IsInfinite) <= mostInfinite;
}

bool BoosterRow::CanWinFree() const { return !DrawAmong(cells).BoosterProbabilities.empty(); }

bool BoosterRow::WinFree() {
    const BoosterRewardConfig draw = DrawAmong(cells);
    if (draw.BoosterProbabilities.empty()) return false;
    const BoostType won = draw.GenerateReward();
    (*std::ranges::find(cells, won, [](const auto& cell) { return cell->Kind(); }))->WinFree();
    return true;
}

}  // namespace brisklane
