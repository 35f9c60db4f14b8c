/*
 * Runs ads on top of one main provider and an optional backfill provider. `Start` stores the main
 * provider, and `FinishInitialization` sets `isInitialized` once that provider is ready; until
 * then `Provider` and `ThrowIfNotInitialized` stop calls that come too early. Handlers added in
 * the constructor keep shared state current: the last loaded ad of each unit, the segment and
 * `isAdPlaying`. Requests and full-screen ads can fall back to the backfill provider, while
 * banners come from the main one alone.
 */
#include "store/ads/library/AdManager.h"

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "foundation/build/FindValidInstance.h"
#include "store/ads/library/AdapterHooks.h"

namespace brisklane {

namespace {

constexpr const char* modules = "Quvo.Ads";  // prefix of the modules' names
constexpr const char* noAdLoaded = "NO_AD_LOAD_EVENT";
constexpr double secondsBetweenBanners = 1;

template <class Hook>
void CallAdapters(void (Hook::*call)(const AdUserData&), const char* name, const AdUserData& user, const Log& logger) {
    for (const auto& adapter : DerivedTypes<Hook>::GetAll(modules)) {
        logger.InfoFormat("Calling {} for class: {}", name, adapter.Name);
        (adapter.Make().get()->*call)(user);
    }
}

void CheckPlacement(const std::string& placement) {
    if (placement.empty()) throw ArgumentException("Invalid placement ''");
}

}  // namespace

AdManager::AdManager() {
    // A page opened by a banner raises this event too, so `Play` also returns `Failed` while such
    // a page is open.
    OnAnyAdOpened.Add([this] { isAdPlaying = true; });
    OnAnyAdClosed.Add([this] {
        isAdPlaying = false;
        OnAvailabilityChanged();  // a cap may have been reached
    });
    OnSegmentReceived.Add([this](const std::string& name) { segment = name; });
    for (const AdUnitTypes unit : allAdUnits) {
        // `OnAdWillPlay` passes on this placeholder if nothing has loaded yet. The reference
        // captured below stays valid because `lastLoaded` is a fixed array inside this object.
        AdInfo& last = LastLoaded(unit);
        last.AdUnit = NameOf(unit);
        last.AuctionId = last.AdNetwork = noAdLoaded;
        Of(unit).OnAdLoaded.Add([&last](const AdInfo& info) { last = info; });
    }
}

void AdManager::Start(const Log& log, const AdUserData& user, bool disableAutoAdLoading,
                      std::unique_ptr<BaseAdManagerProvider> backfillAdProvider) {
    logger = log;
    // `provider` is set before the asynchronous start has finished, so this also refuses a second
    // call made during that wait.
    if (provider) return logger.Warning("Cannot initialize the ad system twice");
    if (!user.Validate(logger)) return logger.Error("Invalid user data given. Check logs for more info.");
    logger.Info("Initializing Ad Manager");
    auto found = FindValidInstance<BaseAdManagerProvider>(modules, logger, logger, static_cast<AdEvents*>(this));
    if (!found) return logger.Error("No provider found. Abort!");
    const auto text = Content::Text(AdConfiguration::path);
    if (!text) return logger.Error("Unable to get active configuration");
    const auto configuration = FromJson<AdConfiguration>(*text);

    CallAdapters(&IAdapterOnPreInit::OnPreInit, "OnPreInit", user, logger);
    // `provider` is assigned only after this call has returned its task. If it throws instead,
    // `HasStarted` stays false.
    const Task<> starting = found->Initialize(configuration, user, disableAutoAdLoading);
    provider = std::move(found);
    player = user;
    Capping.Add(configuration.ClientCappingConditionalList, logger);
    backfill = std::move(backfillAdProvider);
    // Nothing waits for this task: `isInitialized` says only that the main provider is ready.
    if (backfill) backfill->Initialize(configuration, user, disableAutoAdLoading);
    CallAdapters(&IAdapterOnPostInit::OnPostInit, "OnPostInit", user, logger);
    FinishInitialization(starting);
}

Task<> AdManager::FinishInitialization(Task<> starting) {
    // If the start fails, the exception leaves here and `isInitialized` stays false. Otherwise the
    // flag is set before the events, so that their handlers can already use the provider.
    co_await starting;
    isInitialized = true;
    OnProviderInitialized();
    OnAvailabilityChanged();
}

void AdManager::ThrowIfNotInitialized() const {
    if (!isInitialized) throw AdManagerNotInitialized();
}

BaseAdManagerProvider& AdManager::Provider() const {
    ThrowIfNotInitialized();
    return *provider;
}

bool AdManager::ChangePlayer(AdUserData user) {
    // An age of -1 becomes 0, for example. That is below the consenting age of 13, so
    // `ConsentGiven` is then false whatever the player answered.
    user.Age = std::max(user.Age, AdUserData::MinimumAge);
    // A change of level or purchases alone ends here, and `player` keeps its old values.
    if (user.CanShareAdsWith(player)) return false;
    player = std::move(user);
    // `DestroyBanner` throws before initialisation, when there can't be a banner yet.
    if (isInitialized) DestroyBanner();
    CallAdapters(&IAdapterOnPreInit::OnPreInit, "OnPreInit", player, logger);
    provider->ChangePlayer(player);
    CallAdapters(&IAdapterOnPostInit::OnPostInit, "OnPostInit", player, logger);
    OnAvailabilityChanged();
    return true;
}

void AdManager::ValidateIntegration() { Provider().ValidateIntegration(); }
void AdManager::LaunchTestSuite() { Provider().LaunchTestSuite(); }

void AdManager::OnApplicationPause(bool paused) {
    if (provider) provider->OnApplicationPause(paused);
}

// --- rewarded ads and interstitials

bool AdManager::IsPlacementClientCapped(AdUnitTypes unit, const std::string& placement) const {
    ThrowIfNotInitialized();
    return Capping.IsPlacementCapped(unit, placement);
}

bool AdManager::IsCapped(AdUnitTypes unit, const std::string& placement) const {
    // The order matters: testing `isInitialized` first keeps the next call from throwing, and the
    // game's own rules come before the provider's.
    return !isInitialized || IsPlacementClientCapped(unit, placement) || provider->IsCapped(unit, placement);
}

void AdManager::Request(AdUnitTypes unit, AdRequest request) {
    ThrowIfNotInitialized();
    CheckPlacement(request.Placement);
    RequestFrom(*provider, unit, request);
}

// Wraps the callback so that an unsuccessful response from the main provider sends the original
// request to the backfill. If the main provider times out and the backfill succeeds, the caller
// gets a single response, `Success`. The backfill's own response is passed on whatever its status,
// which ends the chain.
void AdManager::RequestFrom(BaseAdManagerProvider& from, AdUnitTypes unit, const AdRequest& request) {
    AdRequest relayed = request;
    relayed.ResponseCallback = [this, &from, unit, request](const AdResponse& response) {
        if (response.Status != ResponseStatus::Success && backfill && &from != backfill.get())
            return RequestFrom(*backfill, unit, request);
        if (request.ResponseCallback) request.ResponseCallback(response);
    };
    from.RequestAd(unit, std::move(relayed));
}

BaseAdManagerProvider* AdManager::FindAvailableProvider(AdUnitTypes unit) const {
    if (Provider().HasAdAvailable(unit)) return provider.get();
    return backfill && backfill->HasAdAvailable(unit) ? backfill.get() : nullptr;
}

bool AdManager::HasReady(AdUnitTypes unit, const std::string& placement) const {
    // `IsCapped` is true before initialisation, so `FindAvailableProvider`, which would throw
    // then, isn't reached.
    return !IsCapped(unit, placement) && FindAvailableProvider(unit);
}

bool AdManager::HasAdAvailable(AdUnitTypes unit) const {
    ThrowIfNotInitialized();
    return unit == AdUnitTypes::banner ? banner.has_value() : FindAvailableProvider(unit) != nullptr;
}

Task<AdResult> AdManager::Play(AdUnitTypes unit, std::string placement) {
    ThrowIfNotInitialized();
    CheckPlacement(placement);
    if (isAdPlaying) co_return AdResult::Failed;
    BaseAdManagerProvider* from = FindAvailableProvider(unit);
    // With no ad available anywhere, the main provider still gets the chance to play one or to
    // report the failure.
    if (!from) from = provider.get();
    if (from == provider.get()) OnAdWillPlay(LastLoaded(unit), placement);
    // The constructor's handler sets `isAdPlaying` here, which makes further calls to `Play` fail
    // until `OnAnyAdClosed`.
    OnAnyAdOpened();
    AdResult result = AdResult::Failed;
    try {
        const std::unique_ptr<AbstractAd> ad = from->CreateAd(unit, placement);
        result = AWAIT(ad->Play());
    } catch (...) {
        // Swallowing the exception lets `OnAnyAdClosed` follow. Without it `isAdPlaying` would
        // stay true and block every later ad.
        LogCurrentException("playing an ad");
    }
    OnAnyAdClosed();
    co_return result;
}

// --- the banner

Task<BannerData> AdManager::LoadBanner(std::string placement, BannerSize size, BannerPosition position,
                                       double timeout) {
    BaseAdManagerProvider& from = Provider();
    if (banner) {
        DestroyBanner();
        AWAIT(Delay(secondsBetweenBanners));
    }
    // Tested after the delay, because another call may have started loading during it.
    if (isLoadingBanner) throw BannerLoadOperationInProgressException();
    const Task<std::optional<AdError>> loading = from.LoadBanner(placement, size, position);
    isLoadingBanner = true;
    const std::vector<TaskBase> either{Delay(timeout), loading};
    // `WhenAny` gives the index of the task that finished first, and 0 is the delay.
    const bool isLate = AWAIT(WhenAny(either)) == 0;
    isLoadingBanner = false;
    if (isLate) {
        Of(AdUnitTypes::banner).OnAdError("Timeout loading banner", 0);
        throw BannerLoadTimeoutException();
    }
    // An empty result means success. A provider without banners ends up here at once, with the
    // error from the base class.
    if (const std::optional<AdError> error = loading.Result()) throw BannerLoadErrorException(error->ToString());
    banner = BannerData{placement, size, position, LastLoaded(AdUnitTypes::banner).LoadingTimeMS};
    co_return *banner;
}

void AdManager::ShowBanner() {
    BaseAdManagerProvider& from = Provider();
    if (!banner) throw NoBannerLoadedException();
    OnAdWillPlay(LastLoaded(AdUnitTypes::banner), banner->Placement);
    from.ShowBanner();
}

void AdManager::HideBanner() {
    BaseAdManagerProvider& from = Provider();
    if (banner) from.HideBanner();
}

void AdManager::DestroyBanner() {
    BaseAdManagerProvider& from = Provider();
    if (banner) from.DestroyBanner();
    banner.reset();
}

}  // namespace brisklane
