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

// Loads ads, knows whether one is available, and plays it. Works with any provider. Doesn't decide whether the player
// may see an ad: the game uses `AdsManager` for that. Functions that need the provider throw `AdManagerNotInitialized`
// until it has started, unless their comment says otherwise.
class AdManager : public Singleton<AdManager>, public AdEvents {
public:
    AdManager();

    // If the user data is invalid, or there is no configuration or provider, logs an error and stays off. You can then
    // call `Start` again. `backfillAdProvider` supplies ads when the main provider has none, and may be `nullptr`.
    void Start(const Log& logger, const AdUserData& user, bool disableAutoAdLoading = false,
               std::unique_ptr<BaseAdManagerProvider> backfillAdProvider = {});
    bool IsInitialized() const { return isInitialized; }
    bool HasStarted() const { return provider != nullptr; }
    // Tells the ad networks that the player has changed, because loaded ads were chosen for the old one. Returns false
    // if nothing has changed that affects the choice. A player without an age counts as a child. Call this only after
    // `Start`.
    bool ChangePlayer(AdUserData user);
    const AdUserData& Player() const { return player; }  // as reported to the ad networks
    // The player's segment according to the ad networks. Empty until they have reported it.
    const std::string& SegmentName() const { return segment; }

    ClientCapping Capping;
    bool IsPlacementClientCapped(AdUnitTypes unit, const std::string& placement) const;
    // True if the game or the provider doesn't allow ads at the placement now. Also true while not initialised.
    bool IsCapped(AdUnitTypes unit, const std::string& placement) const;

    // Loads an ad. Doesn't call back if the request is cancelled.
    void Request(AdUnitTypes unit, AdRequest request);
    // True if an ad can be shown at the placement now. `OnAvailabilityChanged` is raised when this may have changed.
    // False while not initialised.
    bool HasReady(AdUnitTypes unit, const std::string& placement) const;
    bool HasAdAvailable(AdUnitTypes unit) const;  // at any placement
    // Plays an ad, even if none seems to be available. Returns `AdResult::Failed` if another one is being played.
    Task<AdResult> Play(AdUnitTypes unit, std::string placement);
    bool IsAdPlaying() const { return isAdPlaying; }

    // Loads the only banner, which stays hidden until `ShowBanner` is called. Destroys an earlier banner first. Throws
    // `BannerLoadOperationInProgressException`, `BannerLoadTimeoutException` or `BannerLoadErrorException`.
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
    Task<> FinishInitialization(Task<> starting);
    void ThrowIfNotInitialized() const;
    BaseAdManagerProvider& Provider() const;
    // Returns the provider that has an ad, or `nullptr`. The main provider comes first.
    BaseAdManagerProvider* FindAvailableProvider(AdUnitTypes unit) const;
    void RequestFrom(BaseAdManagerProvider& from, AdUnitTypes unit, const AdRequest& request);

    Log logger;
    AdUserData player;
    std::unique_ptr<BaseAdManagerProvider> provider;
    std::unique_ptr<BaseAdManagerProvider> backfill;
    std::array<AdInfo, std::size(allAdUnits)> lastLoaded;
    std::optional<BannerData> banner;
    std::string segment;
    bool isLoadingBanner = false;
    bool isInitialized = false;
    bool isAdPlaying = false;
};

}  // namespace brisklane
