#include "store/purchases/IAPManager.h"

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/StoreIAPData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/DeliveredOrders.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"
#include "meta_shell/home/FreeScreen.h"
#include "store/purchases/PurchaseReports.h"
#include "store/purchases/Sale.h"
#include "store/shop/Selling.h"

namespace brisklane {

DESCRIBE_COMPONENT(IAPManager);

namespace {

// A text of JSON inside a text of JSON. A receipt without one is an order's name itself.
std::string OrderIdOf(const std::string& receipt) {
    std::string text = receipt;
    for (const char* member : {"Payload", "json", "orderId"}) {
        Value held;
        Guarded("reading a receipt", [&] { held = ParseJson(text); });
        const Value::Map* map = held.As<Value::Map>();
        const Value* found = map ? map->Find(member) : nullptr;
        if (!found || !found->As<std::string>()) return Sha1(receipt);
        text = *found->As<std::string>();
    }
    return text.empty() ? Sha1(receipt) : text;
}

// On the disk: the goods with their order, or the order alone while nobody knows its goods.
bool IsSafe() {
    try {
        CustomDataManager::Instance()->Save();
        Preferences::Save();
        return CustomDataManager::Instance()->IsSafe() && Preferences::IsSafe();
    } catch (const std::exception&) {
        LogCaught("saving a purchase");
        return false;
    }
}

void CountSpending(const std::string& price) {
    UserData& player = LocalDataManager::Instance().UserData;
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
}

void IAPManager::Init() {
    const auto& catalogue = LoadedGameConfigurations::Instance().storeIAPConfig;
    if (!catalogue) return;
    DeliverKept();
    DeliverBrought();
    if (isInitInProgress) return;
    isInitInProgress = true;
    std::vector<PurchaseService::CatalogueItem> products;
    for (const StoreIAPItem& item : catalogue->IAPItemsList)
        products.push_back({item.ProductIDAndroid, item.ProductType});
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

void IAPManager::OnPurchaseClicked(const std::string& productId, Callback callback, const std::string& place) {
    placement = place;
    const PurchaseReport report{.productId = productId, .placement = placement};
    if (!Utility::CheckInternet()) {
        PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
        return report.PostOutcome({.code = 2009});
    }
    if (!PurchaseService::Instance().FindProduct(productId)) {
        Init();  // the next try may find the store
        SoundBase::PlayOneShot(AudioClip("purchase_failed"));
        return callback({productId, false, PurchaseFailureReason::Unknown, {}});
    }
    buyer = {productId, std::move(callback)};
    ShowProcessing(true);
    PurchaseService::Instance().InitiatePurchase(productId);
    report.PostClick();
}

void IAPManager::EndPurchase(const PurchaseOutcome& outcome) {
    if (!buyer || buyer->productId != outcome.productId) return;
    const Callback callback = std::move(buyer->callback);
    buyer.reset();
    ShowProcessing(false);
    if (outcome.bought)
        SoundBase::PlayOneShot(&SoundBase::cash);
    else if (outcome.reason != PurchaseFailureReason::ExistingPurchasePending)
        SoundBase::PlayOneShot(AudioClip("purchase_failed"));
    if (callback) Guarded("answer to a purchase", [&] { callback(outcome); });
}

void IAPManager::ShowProcessing(bool on) {
    Device::KeepScreenOn(on);
    if (processing) processing->Destroy();
    if (on) processing = CreateFromTemplate("store/processing", &Object());
}

// --- what comes of it

void IAPManager::OnPurchased(const PurchaseService::Purchase& purchase) {
    try {
        if (ProcessPurchase(purchase)) PurchaseService::Instance().ConfirmPurchase(purchase);
    } catch (...) {  // unconfirmed, it is told again
        EndPurchase({purchase.ProductId, false, PurchaseFailureReason::Unknown, {}});
        throw;
    }
}

bool IAPManager::ProcessPurchase(const PurchaseService::Purchase& purchase) {
    const std::string orderId = OrderIdOf(purchase.Receipt);
    if (!DeliveredOrders::Has(orderId)) Deliver(purchase.ProductId, orderId);
    // Unconfirmed, it is told again; then the player may already have it.
    if (!IsSafe()) return false;
    DeliveredOrders::AddOnDevice(orderId);
    Preferences::Save();
    if (const StoreIAPItem* item = FindInCatalogue(purchase.ProductId)) ForgetSale(*item);
    return true;
}

void IAPManager::Deliver(const std::string& productId, const std::string& orderId) {
    const StoreIAPItem* item = FindInCatalogue(productId);
    const SavedTogether goods;
    if (item && GrantSale(*item, orderId)) {
        DeliveredOrders::Add({productId, orderId});
        CountSale(*item, orderId);
    } else {
        LogError("Nobody knows what the paid product {} gives; its order {} is kept", productId, orderId);
        DeliveredOrders::AddOnDevice(orderId);  // one write keeps both
        LocalDataManager::Instance().AddPendingSuccessfulPurchase(productId, orderId);
    }
    const bool isAwaited = buyer && buyer->productId == productId;
    EndPurchase({productId, true, PurchaseFailureReason::Unknown, orderId});
    TellDelivered(productId);
    if (!isAwaited) ThankLater();
}

// For what was paid for later, by a parent for instance, perhaps while the game was closed.
void IAPManager::ThankLater() {
    WhenScreenIsFree(*this, [this] { TextFeedbackManager::Instance() ? TellBought() : ThankLater(); });
}

void IAPManager::TellDelivered(const std::string& productId) {
    Delivered(productId);
    // Last: the counters leave out what the screens have sent flying.
    LocalDataManager::Instance().UserData.MainUIUpdateCallback();
}

void IAPManager::CountSale(const StoreIAPItem& item, const std::string& orderId) {
    const bool isFirst = LocalDataManager::Instance().UserData.TotalIAPAmount <= 0;
    CountSpending(item.DefaultPrice);
    Guarded("report of a purchase", [&] {
        const PurchaseReport report{.productId = item.ProductIDAndroid, .placement = placement};
        report.PostOutcome({.status = TransactionStatus::Completed, .code = -1, .orderId = orderId});
        report.PostBought(orderId, isFirst);
    });
}

void IAPManager::DeliverKept() {
    LocalDataManager& owner = LocalDataManager::Instance();
    if (!owner.PendingPurchase()) return;
    const std::vector<PurchaseItem> kept = owner.PendingPurchase()->SuccessfulPendingPurchases;
    std::vector<PurchaseItem> unknown;
    std::vector<const StoreIAPItem*> delivered;
    for (const PurchaseItem& order : kept) {
        const StoreIAPItem* item = FindInCatalogue(order.ProductId);
        if (item && DeliverKept(*item, order.TransactionId))
            delivered.push_back(item);
        else
            unknown.push_back(order);
    }
    // Still on the list, the orders are only taken from it at the next try.
    if (delivered.empty() || !IsSafe()) return;
    owner.SetPendingSuccessfulPurchases(std::move(unknown));
    for (const StoreIAPItem* item : delivered) {
        ForgetSale(*item);
        TellDelivered(item->ProductIDAndroid);
    }
}

bool IAPManager::DeliverKept(const StoreIAPItem& item, const std::string& orderId) {
    if (DeliveredOrders::AreGoodsHere(orderId)) return true;
    const SavedTogether goods;
    if (!GrantSale(item, orderId)) return false;
    DeliveredOrders::Add({item.ProductIDAndroid, orderId});
    CountSale(item, orderId);
    return true;
}

// It was reported when it was bought.
void IAPManager::DeliverBrought() {
    for (const PurchaseItem& order : DeliveredOrders::Brought()) {
        const StoreIAPItem* item = FindInCatalogue(order.ProductId);
        {
            const SavedTogether goods;
            if (!item || !GrantSale(*item, order.TransactionId)) continue;
            DeliveredOrders::Add(order);
            CountSpending(item->DefaultPrice);
        }
        ForgetSale(*item);
        TellDelivered(order.ProductId);
    }
}

void IAPManager::OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason) {
    struct Row {
        TransactionStatus status;
        int code;
    };
    static constexpr Row rows[] = {{TransactionStatus::Failed, 2004},    {TransactionStatus::Deferred, 2007},
                                   {TransactionStatus::Failed, 2003},    {TransactionStatus::Failed, 2005},
                                   {TransactionStatus::Cancelled, 2006}, {TransactionStatus::Failed, 2002},
                                   {TransactionStatus::Duplicate, 1001}, {TransactionStatus::Failed, -1}};
    const Row& row = rows[static_cast<std::size_t>(reason)];
    PurchaseReport{.productId = productId, .placement = placement}.PostOutcome(
        {.status = row.status, .code = row.code});
    const StoreIAPItem* item = FindInCatalogue(productId);
    if (item && reason == PurchaseFailureReason::UserCancelled) ForgetSale(*item);
    if (reason == PurchaseFailureReason::ExistingPurchasePending ||
        reason == PurchaseFailureReason::DuplicateTransaction)
        RefuseSale(productId);
    EndPurchase({productId, false, reason, {}});
    // Paid before, and not delivered yet.
    if (reason == PurchaseFailureReason::DuplicateTransaction) Init();
}

void IAPManager::OnPurchaseDeferred(const std::string& productId) {
    LogInfo("[OnPurchaseDeferred] Purchase deferred : {}", productId);
    PurchaseReport{.productId = productId, .placement = placement}.PostOutcome(
        {.status = TransactionStatus::Deferred, .code = -1});
    DeferSale(productId);
    CallLater(0, [this, productId] {
        EndPurchase({productId, false, PurchaseFailureReason::ExistingPurchasePending, {}});
    });
}

}  // namespace brisklane
