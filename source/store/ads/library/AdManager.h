#pragma once

#include "engine/core/Singleton.h"
#include "store/ads/library/AdConfiguration.h"
#include "store/ads/library/AdUserData.h"
#include "store/ads/library/BaseAdManagerProvider.h"
#include "store/ads/library/ClientCapping.h"

namespace brisklane {

struct AdManagerNotInitialized : InvalidOperationException {
    AdManagerNotInitialized() : InvalidOperationException("AdManager is not initialized.") {}
};
struct BannerLoadOperationInProgressException : InvalidOperationException {
    BannerLoadOperationInProgressException()
        : InvalidOperationException("Can't trigger LoadBanner while previous call is not completed") {}
};
struct NoBannerLoadedException : InvalidOperationException {
    NoBannerLoadedException() : InvalidOperationException("The is no banner loaded. Please call LoadBanner API.") {}
};
struct BannerLoadTimeoutException : Exception {
    BannerLoadTimeoutException() : Exception("Banner Load call timed out. Giving up on waiting for callback") {}
};
struct BannerLoadErrorException : Exception {
    using Exception::Exception;
};

inline constexpr double BannerLoadTimeoutInSeconds = 30;

struct BannerData {
    std::string Placement;
    BannerSize Size;
    BannerPosition Position;
    int LoadTimeMS = 0;
};

// Loads adverts, knows whether there is one, and plays it, whoever provides it. Whether the player may see one now is
// not its matter: the game asks AdsManager. Before the provider has started, an operation throws an
// AdManagerNotInitialized, unless its comment says otherwise.
class AdManager : public Singleton<AdManager>, public AdEvents {
public:
    AdManager();

    // With bad user data, without a configuration or a provider it stays off, with a log line, and may be tried again.
    // The other provider fills in where the first has no advert; it may be none.
    void Start(const Log& logger, const AdUserData& user, bool disableAutoAdLoading = false,
               std::unique_ptr<BaseAdManagerProvider> backfillAdProvider = {});
    bool IsInitialized() const { return isInitialized; }
    bool HasStarted() const { return provider != nullptr; }
    // Tells the networks anew who plays: what they have was chosen for the other one. False when nothing has changed
    // that they choose by. Whoever has told no age counts as a child. After the start.
    bool ChangePlayer(AdUserData user);
    const AdUserData& Player() const { return player; }  // as the networks know it
    // The group of players that the networks count this one to, once they have told it.
    const std::string& SegmentName() const { return segment; }

    ClientCapping Capping;
    bool IsPlacementClientCapped(AdUnitTypes unit, const std::string& placement) const;
    // Whether the game or the provider holds adverts back there. Yes, also while it is not initialised.
    bool IsCapped(AdUnitTypes unit, const std::string& placement) const;

    // Has an advert loaded. Who cancels the request is not answered.
    void Request(AdUnitTypes unit, AdRequest request);
    // Whether an advert can be shown at the placement now; OnStockChanged tells when to ask again. No, also while it is
    // not initialised.
    bool HasReady(AdUnitTypes unit, const std::string& placement) const;
    bool HasAdAvailable(AdUnitTypes unit) const;  // wherever it may be shown
    // Plays an advert; tries to also when none is there.
    Task<AdResult> Play(AdUnitTypes unit, std::string placement);
    bool IsAdPlaying() const { return isAdPlaying; }

    // The one banner, hidden until it is shown. One that was there before leaves first. Fails with the exceptions
    // above.
    Task<BannerData> LoadBanner(std::string placement, BannerSize size, BannerPosition position,
                                double timeout = BannerLoadTimeoutInSeconds);
    const std::optional<BannerData>& GetLoadedBanner() const { return banner; }
    void ShowBanner();
    void HideBanner();
    void DestroyBanner();

    void ValidateIntegration();
    void LaunchTestSuite();
    void OnApplicationPause(bool paused);

private:
    AdInfo& LastLoaded(AdUnitTypes unit) { return lastLoaded[static_cast<std::size_t>(unit)]; }
    Task<> BeReadyAfter(Task<> starting);
    BaseAdManagerProvider& Provider() const;
    // The provider that has an advert, if one does. The other provider only fills in.
    BaseAdManagerProvider* FindStock(AdUnitTypes unit) const;
    void Ask(BaseAdManagerProvider& from, AdUnitTypes unit, const AdRequest& request);

    Log logger;
    AdUserData player;
    std::unique_ptr<BaseAdManagerProvider> provider;  // none before the start
    std::unique_ptr<BaseAdManagerProvider> backfill;
    std::array<AdInfo, std::size(allAdUnits)> lastLoaded;
    std::optional<BannerData> banner;
    std::string segment;
    bool isLoadingBanner = false;
    bool isInitialized = false;
    bool isAdPlaying = false;
};

}  // namespace brisklane
