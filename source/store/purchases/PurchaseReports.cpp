/*
 * Turns a purchase order into analytics reports for the click, the outcome and the completed
 * purchase. Each of them goes through WithFacts, which joins the order with its catalogue item and
 * the store's product and skips the report if either is missing. Price and currency come from the
 * store, the product type from the catalogue, and the sale id and reward from the order. Level,
 * balances and area are read at the moment of reporting, so it matters when the caller reports:
 * IAPManager::Deliver does so after granting the goods.
 */
#include "store/purchases/PurchaseReports.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <functional>

#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "engine/data/Preferences.h"
#include "game/config/records/StoreIAPData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "sdk/PurchaseService.h"
#include "store/purchases/Goods.h"

namespace brisklane {
namespace {

// Owns nothing: it refers to the caller's order, the catalogue and the store's product, so it must
// not outlive the report. WithFacts creates it after checking both pointers, which is why the
// methods use them unchecked.
struct Facts {
    const PurchaseOrder& order;
    const StoreIAPItem* item;
    const PurchaseService::Product* product;

    // Sends the enumerator's own name in lower case, so OFFER_PACK becomes "offer_pack". Renaming
    // an enumerator changes the reported value. A value without a described name gives an empty
    // text.
    std::string ProductType() const {
        return boost::to_lower_copy(std::string(boost::describe::enum_to_string(item->PackType, "")));
    }
    // The pack type alone decides this. An order that has a sale id but is of another type is
    // still reported as "noDiscount".
    std::string SaleType() const {
        return item->PackType == eStoreIAPItemType::OFFER_PACK ? "discountPrice" : "noDiscount";
    }

    // A template because the click and the transaction have separate parameter types, which share
    // these member names.
    template <class Parameters>
    void AddTo(Parameters& parameters) const {
        parameters.ProductID = product->Id;
        parameters.ProductType = ProductType();
        if (!order.SaleId.empty()) parameters.SalesID = order.SaleId;
        parameters.SalesType = SaleType();
        parameters.LocalCurrencyValue = static_cast<float>(product->Price);
        parameters.CurrencyCode = product->CurrencyCode;
    }
};

// Calls the report before returning, and at most once, so the lambdas may safely capture the
// caller's variables by reference.
void WithFacts(const PurchaseOrder& order, const std::function<void(const Facts&)>& report) {
    const StoreIAPItem* item = FindInCatalogue(order.ProductId);
    const PurchaseService::Product* product = PurchaseService::Instance().FindProduct(order.ProductId);
    if (item && product) report({order, item, product});
}

int Level() { return Player().CurrentMatchThreeLevel; }
int RoundNo() { return Preferences::GetInt("ConsecutiveLossCount"); }
std::string Difficulty() { return Player().LastPlayedLevelDifficulty; }

Value::Map DescribeTransaction(const Facts& facts, const PurchaseReport::Outcome& outcome) {
    using Items = CustomAnalyticsEvent;
    const GenericRewardData& reward = facts.order.Reward;
    Value::Map event{{"sale_type", facts.SaleType()}};
    if (!facts.order.SaleId.empty()) event.Set("sale_id", facts.order.SaleId);
    event.Set("product_id", facts.product->Id);
    event.Set("product_type", facts.ProductType());
    event.Set("transaction_id", facts.order.TransactionId);
    // Converted to float as in AddTo, while PostBought passes the store's price to the attribution
    // service unconverted.
    event.Set("value_local", static_cast<float>(facts.product->Price));
    event.Set("currency", facts.product->CurrencyCode);
    // For example, IAPManager reports a cancelled purchase as status 3 with code 2006, and a
    // completed one as status 1 with code -1.
    event.Set("transaction_status", static_cast<int>(outcome.status));
    event.Set("internal_error_code", outcome.code);
    event.Set("placement", facts.order.Placement);
    event.Set("itm_acquired1", Items::GetItemRewardJSON1(reward));
    event.Set("itm_acquired2", Items::GetItemRewardJSON2(reward));
    event.Set("itm_acquired3", Items::GetItemRewardJSON3(reward));
    event.Set("itm_acquired4", Items::GetItemRewardJSON4(reward, 0));
    event.Set("itm_balance1", Items::GetItemBalanceJSON1());
    event.Set("itm_balance2", Items::GetItemBalanceJSON2());
    event.Set("itm_balance3", Items::GetItemBalanceJSON3());
    event.Set("itm_balance4", Items::GetItemBalanceJSON4());
    event.Set("level", Level());
    // Without consecutive losses the member is left out. PostBought, by contrast, also sends a 0.
    if (RoundNo() > 0) event.Set("round_no", RoundNo());
    event.Set("difficulty", Difficulty());
    event.Set("location", CurrentArea::Get().Name());
    return event;
}

}  // namespace

void PurchaseReport::PostClick() const {
    WithFacts(order, [](const Facts& facts) {
        IAPTransactionClickParameters parameters;
        facts.AddTo(parameters);
        AnalyticsManager::PostTransactionClick(parameters);
    });
}

// Sends the same outcome twice: as a map for the custom event, and as typed parameters through
// AnalyticsManager. A change to a shared value has to be made on both paths to keep them equal.
void PurchaseReport::PostOutcome(const Outcome& outcome) const {
    WithFacts(order, [&](const Facts& facts) {
        CustomAnalyticsEvent::LogEvent("transaction", DescribeTransaction(facts, outcome),
                                       eAnalyticsEventReportingType::Firebase);
        IAPTransactionParameters parameters;
        facts.AddTo(parameters);
        parameters.IAPStatus = static_cast<int>(outcome.status);
        parameters.InternalErrorCode = outcome.code;
        parameters.TransactionID = order.TransactionId;
        AnalyticsManager::PostTransaction(parameters);
    });
}

// The caller has to find out isFirst before it counts this purchase as spending. Deliver has
// already counted it by the time it reports, so it can't be worked out here.
void PurchaseReport::PostBought(bool isFirst) const {
    WithFacts(order, [&](const Facts& facts) {
        AudienceManager::Instance().SetUserIsPayer(true);
        UserAttributionManager& attribution = UserAttributionManager::Instance();
        if (isFirst) attribution.TrackFirstTimePurchase();
        attribution.TrackIAP(facts.product->Price, facts.product->CurrencyCode);

        EcnStoreBuyParameters parameters;
        parameters.TransactionId = order.TransactionId;
        parameters.ProductId = order.ProductId;
        parameters.ItmAcquired = CustomAnalyticsEvent::GetItemReward(facts.order.Reward, 0);
        parameters.ItmBalance = CustomAnalyticsEvent::GetItemBalance();
        parameters.Level = Level();
        parameters.RoundNo = RoundNo();
        parameters.Difficulty = Difficulty();
        parameters.Location = CurrentArea::Get().Name();
        AnalyticsPostEventHelper::PostEcnStoreBuyEvent(parameters);
    });
}

}  // namespace brisklane
