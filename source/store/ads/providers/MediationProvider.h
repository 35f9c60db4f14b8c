#pragma once

#include "sdk/AdMediation.h"
#include "store/ads/library/AdConfiguration.h"
#include "store/ads/library/BaseAdManagerProvider.h"

namespace brisklane {

// Shows ads of all networks through the device's mediation. Tells the mediation who is playing, and how to protect
// children and players who haven't consented. Turns its callbacks into the library's events and measures times.
class MediationProvider : public BaseAdManagerProvider {
public:
    MediationProvider(const Log& logger, AdEvents* events);

    bool IsValidInstance() const override { return true; }
    Task<> Initialize(const AdConfiguration& configuration, const AdUserData& user, bool disableAutoAdLoading) override;
    void ChangePlayer(const AdUserData& user) override { StartMediation(user); }

    bool HasAdAvailable(AdUnitTypes unit) const override { return mediation.IsAvailable(unit); }
    bool IsCapped(AdUnitTypes unit, const std::string& placement) const override {
        return mediation.IsPlacementCapped(unit, placement);
    }
    void RequestAd(AdUnitTypes unit, AdRequest request) override;
    std::unique_ptr<AbstractAd> CreateAd(AdUnitTypes unit, const std::string& placement) override;

    Task<std::optional<AdError>> LoadBanner(const std::string& placement, const BannerSize& size,
                                            BannerPosition position) override;
    void ShowBanner() override { mediation.DisplayBanner(); }
    void HideBanner() override { mediation.HideBanner(); }
    void DestroyBanner() override { mediation.DestroyBanner(); }

    void ValidateIntegration() override { mediation.ValidateIntegration(); }
    void LaunchTestSuite() override { mediation.LaunchTestSuite(); }
    void OnApplicationPause(bool paused) override { mediation.OnApplicationPause(paused); }

private:
    // Makes the mediation load ads of one kind, unless it does so automatically.
    class LoadQueue : public BaseService<AdRequest, AdResponse> {
    public:
        LoadQueue(MediationProvider& provider, AdUnitTypes unit) : provider(provider), unit(unit) {}

    private:
        void OnStartRequest(const AdRequest&) override;
        bool IsRequestCompleted(const AdRequest&) override { return provider.mediation.IsAvailable(unit); }

        MediationProvider& provider;
        const AdUnitTypes unit;
    };
    struct Unit {
        std::optional<double> loadingSince;  // real time
        std::optional<double> playingSince;  // real time; reset when the networks have counted the ad or it has closed
    };
    Unit& Of(AdUnitTypes unit) { return units[static_cast<std::size_t>(unit)]; }
    void ListenTo(AdUnitTypes unit);
    void ListenToBanner();
    void StartMediation(const AdUserData& user);
    void SetUserData(const AdUserData& user);
    void SetPrivacyFlags(bool isChild, bool hasConsent);
    void BeginLoading(AdUnitTypes unit);
    void ReportLoaded(AdUnitTypes unit, AdInfo info);
    void ReportImpression(ImpressionData seen);
    void EndBannerLoad(std::optional<AdError> error);

    AdMediation& mediation = AdMediation::Instance();
    AdConfiguration configuration;
    bool isLoadedManually = false;
    std::array<Unit, std::size(allAdUnits)> units;
    std::array<LoadQueue, 2> loadQueues;
    TaskSource<> initialized;
    std::optional<TaskSource<std::optional<AdError>>> bannerLoad;
    AdInfo banner;  // the last one that was loaded
};

}  // namespace brisklane
