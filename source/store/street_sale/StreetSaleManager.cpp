#include "store/street_sale/StreetSaleManager.h"

#include <algorithm>
#include <array>

#include "engine/core/Log.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/utilities/Utility.h"

namespace brisklane {
namespace {

using namespace std::chrono;

constexpr std::size_t visibleTiers = 6;

const ConfigRecord<StreetSaleConfigData>& Configuration() {
    return LoadedGameConfigurations::Instance().streetSaleConfig;
}

// By its English name or its number from Sunday on.
std::optional<weekday> ReadDay(const std::string& text) {
    static constexpr std::array names{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    for (unsigned day = 0; day < names.size(); ++day)
        if (text == names[day] || text == std::to_string(day)) return weekday(day);
    return {};
}

// Any purchase at all makes a spender here.
std::string TargetOfPlayer() {
    const UserData& player = LocalDataManager::Instance().UserData;
    return std::string(player.IsPlayerTopTierCountry() ? "toptier_" : "") +
           (player.TotalIAPAmount > 0 ? "spender" : "non_spender");
}

}  // namespace

std::optional<days> DaysOfStreetSale(const StreetSaleConfigData& config, weekday today) {
    const auto start = ReadDay(config.StartDay), end = ReadDay(config.EndDay);
    if (!start || !end) return {};
    // Differences of weekdays count forward, from 0 to 6.
    if (today - *start > *end - *start) return {};
    return *end - today;
}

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
    if (!Configuration() || LocalDataManager::Instance().UserData.CurrentMatchThreeLevel < Configuration()->UnlockLevel)
        return;
    const LocalMoment now = Utility::PstNow();
    if (isActive) {
        // One that ends later was begun by a clock that was wrong.
        if (EndTime() > now && EndTime() <= now + weeks(1)) return Load();
        isActive = false;
        if (EndTime() + seconds(Configuration()->CoolDownDuration) > now) return;
    }
    const auto today = floor<days>(now);
    const std::optional<days> left = DaysOfStreetSale(*Configuration(), weekday(today));
    const auto& rows = Configuration()->StreetSale;
    const auto row = std::ranges::find(rows, TargetOfPlayer(), &StreetSale::TargetType);
    if (left && row != rows.end())
        Begin(today + *left + hours(23) + minutes(59) + seconds(59), static_cast<int>(row - rows.begin()));
}

void StreetSaleManager::Begin(LocalMoment end, int target) {
    const SavedTogether sale;
    isActive = true;
    endTime = Moment(end.time_since_epoch());
    targetIndex = target;
    headIndex = 0;
    runningTier = 1;
    Load();
}

void StreetSaleManager::Load() {
    saleDataItems.clear();
    if (const StreetSale* row = Row()) saleDataItems = VisibleTiers(*row, headIndex);
    if (saleDataItems.empty()) LogWarning("The street sale's document has no tiers for this player");
}

LocalMoment StreetSaleManager::EndTime() const {
    return LocalMoment(endTime.Get().value_or(Moment()).time_since_epoch());
}

const StreetSale* StreetSaleManager::Row() const {
    const auto index = static_cast<std::size_t>(targetIndex.Get());
    return Configuration() && index < Configuration()->StreetSale.size() ? &Configuration()->StreetSale[index]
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
