#include "store/purchases/IAPManager.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Digest.h"
#include "engine/core/EnumTable.h"
#include "engine/core/Finally.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/StoreIAPData.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/OpenOrders.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "sdk/SystemDialog.h"
#include "store/purchases/Goods.h"
#include "store/purchases/PurchaseReports.h"

namespace brisklane {

DESCRIBE_COMPONENT(IAPManager);

namespace {

// The store normally replies quickly. Otherwise, its reply has been lost.
constexpr int storeTimeout = 30;

// How failed purchases are reported.
constexpr struct FailureReport {
    PurchaseFailureReason type;
    TransactionStatus status;
    int code;
} failureReports[] = {
    {PurchaseFailureReason::PurchasingUnavailable, TransactionStatus::Failed, 2004},
    {PurchaseFailureReason::ExistingPurchasePending, TransactionStatus::Deferred, 2007},
    {PurchaseFailureReason::ProductUnavailable, TransactionStatus::Failed, 2003},
    {PurchaseFailureReason::SignatureInvalid, TransactionStatus::Failed, 2005},
    {PurchaseFailureReason::UserCancelled, TransactionStatus::Cancelled, 2006},
    {PurchaseFailureReason::PaymentDeclined, TransactionStatus::Failed, 2002},
    {PurchaseFailureReason::DuplicateTransaction, TransactionStatus::Duplicate, 1001},
    {PurchaseFailureReason::Unknown, TransactionStatus::Failed, -1},
};
static_assert(HasRowForEach<PurchaseFailureReason>(failureReports));

// Finds the order id, which is in a JSON text inside the receipt's own JSON. If there is none, uses a hash of the
// receipt.
std::string OrderIdOf(const std::string& receipt) {
    std::string text = receipt;
    for (const char* member : {"Payload", "json", "orderId"}) {
        Value held;
        CatchAndLog("reading a receipt", [&] { held = ParseJson(text); });
        const Value::Map* map = held.As<Value::Map>();
        const Value* found = map ? map->Find(member) : nullptr;
        if (!found || !found->As<std::string>()) return Sha1(receipt);
        text = *found->As<std::string>();
    }
    return text.empty() ? Sha1(receipt) : text;
}

// Returns true if the disk has everything: the goods with their order, or only the order if its goods are unknown.
bool FlushToDisk() {
    try {
        CustomDataManager::Instance()->Save();
        Preferences::Save();
        return CustomDataManager::Instance()->FlushToDisk() && Preferences::FlushToDisk();
    } catch (const std::exception&) {
        LogCurrentException("saving a purchase");
        return false;
    }
}

void CountSpending(const std::string& price) {
    UserData& player = Player();
    try {
        player.AddIAPDetails(price);
    } catch (const FormatException&) {
        player.AddIAPDetails("0");
    }
}

}  // namespace

void IAPManager::Initialize() {
    Purchases::Register();
    PurchaseService& service = PurchaseService::Instance();
    service.Initialized.Add(this, &IAPManager::OnInitialized);
    service.InitializeFailed.Add(this, &IAPManager::OnInitializeFailed);
    service.Purchased.Add(this, &IAPManager::OnPurchased);
    service.PurchaseFailed.Add(this, &IAPManager::OnPurchaseFailed);
    service.PurchaseDeferred.Add(this, &IAPManager::OnPurchaseDeferred);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(this, [this](bool available) {
        if (available && !isInitialized) Init();
    });
    if (const WeakRef cloud = CloudProfileDataManager::Instance())
        cloud->ProfileKept.Add(this, &IAPManager::DeliverPaid);
}

void IAPManager::Init() {
    const auto& catalogue = LoadedGameConfigurations::Instance().storeIAPConfig;
    if (!catalogue) return;
    DeliverPaid();
    if (isInitInProgress) return;
    isInitInProgress = true;
    std::vector<PurchaseService::CatalogueItem> products;
    for (const StoreIAPItem& item : catalogue->IAPItemsList)
        products.push_back(
            {item.ProductIDAndroid, item.ProductType, LanguageManager::Instance().GetTextFromID(item.TitleStringId)});
    PurchaseService::Instance().Init(std::move(products));
}

void IAPManager::OnInitialized() {
    isInitInProgress = false;
    isInitialized = true;
}

void IAPManager::AppFocused(bool focused) {
    if (focused && !buyer) Init();
}

std::string IAPManager::GetProductPriceString(const std::string& productId) {
    const PurchaseService::Product* product = PurchaseService::Instance().FindProduct(productId);
    if (product) return product->PriceText;
    if (isInitialized && !productId.empty()) LogInfo("GetProductPriceString {}", productId);
    return {};
}

// --- buying

void IAPManager::OnPurchaseClicked(PurchaseOrder shown, Callback callback) {
    if (buyer) return;  // a purchase is already running
    const PurchaseOrder order = Completed(std::move(shown));
    const PurchaseReport report{order};
    if (!Utility::CheckInternet()) {
        PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
        return report.PostOutcome({.code = 2009});
    }
    buyer = {order, std::move(callback)};
    PurchaseService& store = PurchaseService::Instance();
    if (!store.FindProduct(order.ProductId)) {
        Init();  // the next attempt may reach the store
        return EndPurchase({order.ProductId, false, PurchaseFailureReason::ProductUnavailable, {}});
    }
    // If an order is still open, keep what was shown for it, because the store doesn't accept another one.
    if (!store.HasOpenOrder(order.ProductId)) OpenOrders::Add(order);
    ShowProcessing(true);
    store.InitiatePurchase(order.ProductId);
    report.PostClick();
}

void IAPManager::EndPurchase(const PurchaseOutcome& outcome) {
    if (!IsAwaited(outcome.productId)) return;
    const Callback callback = std::move(buyer->callback);
    buyer.reset();
    ShowProcessing(false);
    using enum PurchaseFailureReason;
    if (outcome.bought)
        SoundBase::PlayOneShot(&SoundBase::cash);
    else if (outcome.reason != ExistingPurchasePending && outcome.reason != UserCancelled)
        SoundBase::PlayOneShot(AudioClip("purchase_failed"));
    if (callback) CatchAndLog("purchase callback", [&] { callback(outcome); });
}

void IAPManager::ShowProcessing(bool on) {
    Device::KeepScreenOn(on);
    if (processing) processing->Destroy();
    if (!on) return;
    processing = CreateFromTemplate("store/processing", &Object());
    StartRoutine(WaitForStore(processing));
}

// Gives up if the store doesn't reply. It is then unknown whether the player has paid; the goods follow when the store
// reports the purchase. Doesn't count the time in which the store's dialog is open, because the player may take any
// time.
Routine IAPManager::WaitForStore(WeakRef<SceneObject> cover) {
    for (int silent = 0; silent < storeTimeout; silent = SystemDialog::Instance() ? 0 : silent + 1) {
        co_await RealSeconds(1);
        if (!cover) co_return;
    }
    LogWarning("No reply from the store");
    const std::string productId = buyer->order.ProductId;
    EndPurchase({productId, false, PurchaseFailureReason::Unknown, {}});
    Init();
}

PurchaseOrder IAPManager::OrderFor(const std::string& productId) const {
    return IsAwaited(productId) ? buyer->order : Completed({.ProductId = productId});
}

void IAPManager::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) {
    const FailureReport& row = failureReports[static_cast<std::size_t>(reason)];
    PurchaseReport{OrderFor(productId)}.PostOutcome({.status = row.status, .code = row.code});
    // After any other error, keep the order, because it may still be paid.
    if (reason == PurchaseFailureReason::UserCancelled) OpenOrders::Remove(productId);
    EndPurchase({productId, false, reason, {}});
    // The product was paid for earlier, but hasn't been delivered.
    if (reason == PurchaseFailureReason::DuplicateTransaction) Init();
}

void IAPManager::OnPurchaseDeferred(const std::string& productId) {
    LogInfo("[OnPurchaseDeferred] Purchase deferred : {}", productId);
    PurchaseReport{OrderFor(productId)}.PostOutcome({.status = TransactionStatus::Deferred, .code = -1});
    CallLater(0, [this, productId] {
        EndPurchase({productId, false, PurchaseFailureReason::ExistingPurchasePending, {}});
    });
}

// --- delivery

void IAPManager::OnPurchased(const PurchaseService::Purchase& purchase) {
    const std::string orderId = OrderIdOf(purchase.Receipt);
    const bool isNew = !DeliveredOrders::Has(orderId);
    PurchaseOutcome outcome{purchase.ProductId, false, PurchaseFailureReason::Unknown, {}};
    // Call back the waiting screen even if the contents of the product are unknown.
    const Finally answering([&] {
        if (isNew) EndPurchase(outcome);
    });
    if (isNew) OpenOrders::MarkPaid(purchase.ProductId, orderId);
    outcome = {purchase.ProductId, true, PurchaseFailureReason::Unknown, orderId};
    DeliverPaid();
    // If the purchase isn't confirmed, the store reports it again. The player may have the goods by then.
    if (FlushToDisk()) PurchaseService::Instance().ConfirmPurchase(purchase);
}

void IAPManager::DeliverPaid() {
    const WeakRef cloud = CloudProfileDataManager::Instance();
    // Somebody else may be signing in, and the progress that gets the goods has already been saved online.
    if (cloud && cloud->SocialAuthInProgress) return CallLater(1, [this] { DeliverPaid(); });
    for (const PurchaseOrder& order : OpenOrders::Paid()) Deliver(order, false);
    for (const PurchaseOrder& order : DeliveredOrders::Transferred()) Deliver(order, true);
}

void IAPManager::Deliver(PurchaseOrder order, bool isTransferred) {
    std::optional<GrantedReward> goods;
    if (!DeliveredOrders::IsInProfile(order.TransactionId)) {
        const SaveTransaction all;
        order = Completed(std::move(order));
        goods = GrantGoods(order, isTransferred);
        if (!goods)
            return LogWarning("Can't deliver the paid product {}: its contents are unknown. Keeping its order {}",
                              order.ProductId, order.TransactionId);
        DeliveredOrders::Add(order);
        const bool isFirst = Player().TotalIAPAmount <= 0;
        CountSpending(order.Price);
        // Purchases from other progress were reported when they were made.
        if (!isTransferred)
            CatchAndLog("reporting a purchase", [&] {
                const PurchaseReport report{order};
                report.PostOutcome({.status = TransactionStatus::Completed, .code = -1});
                report.PostBought(isFirst);
            });
    }
    if (FlushToDisk()) {
        DeliveredOrders::AddOnDevice(order.TransactionId);
        OpenOrders::Close(order.TransactionId);
    }
    if (goods)
        NotifyDelivered({order.ProductId, true, PurchaseFailureReason::Unknown, order.TransactionId, *goods},
                        isTransferred);
}

void IAPManager::NotifyDelivered(const PurchaseOutcome& order, bool isTransferred) {
    // A purchase that no screen waits for was paid later, for example by a parent or while the game was closed.
    const bool isAwaited = IsAwaited(order.productId);
    ClosePendingPurchase();
    const bool isThanked = isTransferred || FinishSale(order.productId) || isAwaited;
    EndPurchase(order);
    Delivered(order);
    if (!isThanked) PopupManager::WhenFree(*this, ShowPurchaseSuccess);
}

}  // namespace brisklane
