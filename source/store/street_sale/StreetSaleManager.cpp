/*
 * Runs a sale on certain weekdays in which the player takes one tier after another. RoundAt
 * chooses a row of the document by the player's country and purchases, and Begin saves the index
 * of that row. From then on headIndex says which tier comes first, and runningTier gives it its
 * number. A received order that matches the running tier moves both of them on. The methods that
 * callers use bring the round up to date before they read this state.
 */
#include "store/street_sale/StreetSaleManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "store/purchases/Goods.h"

namespace brisklane {
namespace {

constexpr std::size_t visibleTiers = 6;

const NamedEvent named("StreetSale", []() -> RecurringEvent& { return StreetSales(); });

// Here, a single purchase makes a player a spender.
std::string TargetOfPlayer() {
    // The result must equal a TargetType of the document exactly. A player from a top-tier country
    // who has bought nothing is a "toptier_non_spender".
    const UserData& player = Player();
    return std::string(player.IsPlayerTopTierCountry() ? "toptier_" : "") +
           (player.TotalIAPAmount > 0 ? "spender" : "non_spender");
}

// The documents come from the network, and an old one may replace a broken one. If the catalogue doesn't have a tier's
// product, the player can't buy it and never reaches the next tier.
bool CanBeSold(const StreetSaleData& tier) {
    return tier.SaleProductIDAndroid == StreetSaleManager::freeTier || FindInCatalogue(tier.SaleProductIDAndroid);
}

// This only logs what is wrong. SaleDataItems tests the products again and then shows no tiers.
const DocumentCheck check("STREET_SALE_CONFIG", [] {
    EndOfDays(streetSaleConfig->StartDay, streetSaleConfig->EndDay, Utility::PstNow());  // logs invalid weekdays
    for (const char* player : {"spender", "non_spender", "toptier_spender", "toptier_non_spender"})
        if (!std::ranges::count(streetSaleConfig->StreetSale, player, &StreetSale::TargetType))
            LogWarning("there is no sale for a {}", player);
    for (const StreetSale& row : streetSaleConfig->StreetSale) {
        if (VisibleTiers(row, 0).empty()) LogWarning("the sale for a {} has too few tiers", row.TargetType);
        for (const StreetSaleData& tier : row.Data) {
            if (!CanBeSold(tier)) LogWarning("{}", DescribeMissingProduct(tier.SaleProductIDAndroid));
            if (RewardItems(tier.Reward).empty()) LogWarning("tier {} for a {} is empty", tier.Tier, row.TargetType);
        }
    }
});

}  // namespace

std::optional<int> NextTier(const StreetSale& row, int tier) {
    // In a row of eight whose first repeating tier has index 5, index 6 leads to 7, and 7 leads
    // back to 5.
    if (tier + 1 < static_cast<int>(row.Data.size())) return tier + 1;
    const auto repeat = std::ranges::find(row.Data, true, &StreetSaleData::Repeat);
    if (repeat == row.Data.end()) return {};
    return static_cast<int>(repeat - row.Data.begin());
}

std::vector<StreetSaleData> VisibleTiers(const StreetSale& row, int first) {
    std::vector<StreetSaleData> tiers;
    // The index comes from the profile, while the document may have become shorter since it was
    // saved.
    if (first < 0 || first >= static_cast<int>(row.Data.size())) return tiers;
    // In a row of eight that repeats from index 5, a start at 4 gives 4, 5, 6, 7, 5, 6. If nothing
    // repeats, a start at 3 finds only five tiers, and the result is empty.
    for (std::optional<int> tier = first; tier && tiers.size() < visibleTiers; tier = NextTier(row, *tier))
        tiers.push_back(row.Data[static_cast<std::size_t>(*tier)]);
    if (tiers.size() < visibleTiers) tiers.clear();
    return tiers;
}

// The four listed names are the keys of the Saved fields in the header and have to stay the same
// as those.
StreetSaleManager::StreetSaleManager()
    : RecurringEvent(EventWindow(
          "StreetSaleEndTime", std::chrono::days(7),
          {"IsStreetSaleActive", "StreetSaleTargetIndex", "StreetSaleHeadIndex", "StreetSaleRunningTier"})) {}

// RoundAt and Begin use the document without a check, so it must be loaded before they run.
bool StreetSaleManager::IsOpen() const { return streetSaleConfig && IsUnlocked(streetSaleConfig->UnlockLevel); }

std::optional<EventRound> StreetSaleManager::RoundAt(LocalTime now) {
    const std::string target = TargetOfPlayer();
    const auto end = EndOfDays(streetSaleConfig->StartDay, streetSaleConfig->EndDay, now);
    if (!end || !std::ranges::count(streetSaleConfig->StreetSale, target, &StreetSale::TargetType) ||
        IsCoolingDown(now))
        return {};
    // The target serves as the round's id, by which Begin finds the row again.
    return EventRound{target, *end};
}

bool StreetSaleManager::IsCoolingDown(LocalTime now) const {
    const std::chrono::seconds pause(streetSaleConfig->CoolDownDuration);
    for (int daysAgo = 1; daysAgo <= 7; ++daysAgo) {
        const LocalTime end = EndOfDay(now, -daysAgo);
        // Only an end for which the window has saved state counts. With a CoolDownDuration of
        // 7200, such a round blocks a new one until two hours after its end, that moment included.
        if (now <= end + pause && window.HasSavedState(end)) return true;
    }
    return false;
}

// targetIndex isn't reset here, because Begin sets it for every round that isn't a return to a
// saved one.
void StreetSaleManager::Clear() {
    isActive = false;
    headIndex = 0;
    runningTier = 1;
}

void StreetSaleManager::Begin(const EventRound& sale, bool isBack) {
    const auto& rows = streetSaleConfig->StreetSale;
    isActive = true;
    // When the player comes back to a round, the saved index is kept even if the id now names
    // another row, as it can after a first purchase has made the player a spender.
    if (!isBack)
        targetIndex = static_cast<int>(std::ranges::find(rows, sale.id, &StreetSale::TargetType) - rows.begin());
    if (VisibleTiers(*Row(), headIndex).empty()) LogWarning("The street sale's document has no tiers for this player");
}

std::vector<StreetSaleData> StreetSaleManager::SaleDataItems() {
    const StreetSale* row = UpdateRound() ? Row() : nullptr;
    // One product missing from the catalogue empties the whole list, even if its tier isn't in
    // view yet, because the player would get stuck on reaching it.
    return row && std::ranges::all_of(row->Data, CanBeSold) ? VisibleTiers(*row, headIndex)
                                                            : std::vector<StreetSaleData>();
}

const StreetSale* StreetSaleManager::Row() const {
    // A negative index becomes a huge number in this cast, so the single comparison below rejects
    // it as well, and the result is null.
    const auto index = static_cast<std::size_t>(targetIndex.Get());
    return streetSaleConfig && index < streetSaleConfig->StreetSale.size() ? &streetSaleConfig->StreetSale[index]
                                                                           : nullptr;
}

std::string StreetSaleManager::RunningSaleId() {
    UpdateRound();
    const StreetSale* row = Row();
    // runningTier keeps counting when the row starts to repeat. In a row of eight that repeats
    // from index 5, the second visit to that tier is number 9, so its name differs from the first
    // visit's.
    return "street_sale_" + (row ? row->TargetType : "") + "_" + std::to_string(runningTier.Get());
}

void StreetSaleManager::UpdateStreetSaleData() {
    const StreetSale* row = UpdateRound() ? Row() : nullptr;
    const std::optional<int> next = row ? NextTier(*row, headIndex) : std::nullopt;
    if (!next) return;
    // Both values have to change together. If only one were saved, a tier would be sold under the
    // name of another.
    const SaveTransaction step;
    headIndex = *next;
    runningTier.Add(1);
}

std::string StreetSaleManager::Round() {
    // The tick count of the round's end serves as its name, since each week's sale ends at a
    // different time.
    return UpdateRound() ? std::to_string(EndTime().time_since_epoch().count()) : std::string();
}

// Once the sale has moved on, the running name is a new one, so an order that is reported twice
// doesn't skip a tier.
void StreetSaleManager::OnPurchased(const PurchaseOrder& order) {
    // Older orders don't say to which week's sale they belong.
    if (order.SaleId == RunningSaleId() && (order.Round.empty() || order.Round == Round())) UpdateStreetSaleData();
}

}  // namespace brisklane
