#include "store/street_sale/StreetSaleManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"

namespace brisklane {
namespace {

constexpr std::size_t visibleTiers = 6;

// Any purchase at all makes a spender here.
std::string TargetOfPlayer() {
    const UserData& player = LocalDataManager::Instance().UserData;
    return std::string(player.IsPlayerTopTierCountry() ? "toptier_" : "") +
           (player.TotalIAPAmount > 0 ? "spender" : "non_spender");
}

}  // namespace

std::optional<int> NextTier(const StreetSale& row, int tier) {
    if (tier + 1 < static_cast<int>(row.Data.size())) return tier + 1;
    const auto repeat = std::ranges::find(row.Data, true, &StreetSaleData::Repeat);
    if (repeat == row.Data.end()) return {};
    return static_cast<int>(repeat - row.Data.begin());
}

std::vector<StreetSaleData> VisibleTiers(const StreetSale& row, int first) {
    std::vector<StreetSaleData> tiers;
    if (first < 0 || first >= static_cast<int>(row.Data.size())) return tiers;
    for (std::optional<int> tier = first; tier && tiers.size() < visibleTiers; tier = NextTier(row, *tier))
        tiers.push_back(row.Data[static_cast<std::size_t>(*tier)]);
    if (tiers.size() < visibleTiers) tiers.clear();
    return tiers;
}

void StreetSaleManager::CheckNewStreetSale() {
    saleDataItems.clear();
    if (!streetSaleConfig ||
        LocalDataManager::Instance().UserData.CurrentMatchThreeLevel < streetSaleConfig->UnlockLevel)
        return;
    if (isActive && window.IsRunning()) return Load();
    if (isActive) {
        isActive = false;
        if (IsCoolingDown()) return;
    }
    const auto end = EndOfDays(streetSaleConfig->StartDay, streetSaleConfig->EndDay, Utility::PstNow());
    const auto& rows = streetSaleConfig->StreetSale;
    const auto row = std::ranges::find(rows, TargetOfPlayer(), &StreetSale::TargetType);
    if (end && row != rows.end()) Begin(*end, static_cast<int>(row - rows.begin()));
}

bool StreetSaleManager::IsCoolingDown() const {
    const LocalMoment now = Utility::PstNow();
    return EndTime() <= now && now < EndTime() + std::chrono::seconds(streetSaleConfig->CoolDownDuration);
}

void StreetSaleManager::Begin(LocalMoment end, int target) {
    const SavedTogether sale;
    if (!window.Enter(end)) {
        targetIndex = target;
        headIndex = 0;
        runningTier = 1;
    }
    isActive = true;
    Load();
}

void StreetSaleManager::Load() {
    saleDataItems.clear();
    if (const StreetSale* row = Row()) saleDataItems = VisibleTiers(*row, headIndex);
    if (saleDataItems.empty()) LogWarning("The street sale's document has no tiers for this player");
}

const StreetSale* StreetSaleManager::Row() const {
    const auto index = static_cast<std::size_t>(targetIndex.Get());
    return streetSaleConfig && index < streetSaleConfig->StreetSale.size() ? &streetSaleConfig->StreetSale[index]
                                                                           : nullptr;
}

std::string StreetSaleManager::RunningSaleId() const {
    const StreetSale* row = Row();
    return "street_sale_" + (row ? row->TargetType : "") + "_" + std::to_string(runningTier.Get());
}

void StreetSaleManager::UpdateStreetSaleData() {
    const StreetSale* row = Row();
    const std::optional<int> next = row ? NextTier(*row, headIndex) : std::nullopt;
    if (!next) return;
    const SavedTogether step;
    headIndex = *next;
    runningTier.Add(1);
    if (IsSaleActive()) Load();
}

void StreetSaleManager::AddPendingPurchaseReward(const std::string& productId) {
    const std::optional<GenericRewardData> reward = Pending.Reward(productId);
    if (!reward) return;
    const SavedTogether purchase;
    GrantReward(*reward);
    if (Pending.SaleId(productId) == RunningSaleId()) UpdateStreetSaleData();
}

}  // namespace brisklane
