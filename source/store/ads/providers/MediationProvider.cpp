/*
 * Connects the library to the mediation: Initialize subscribes to its callbacks, hands over the
 * player's data and starts it, and the returned task finishes when the mediation reports
 * completion. Requests go through one queue per kind of ad, and CreateAd makes an ad that follows
 * the mediation's events from opening to closing. Banners take a separate path with a single
 * pending load. Start times kept per unit become loading and display times when the matching
 * callback arrives.
 */
#include "store/ads/providers/MediationProvider.h"

#include "engine/core/Json.h"
#include "store/ads/library/AdUserData.h"

namespace brisklane {

namespace {

const bool joined = AdManagerProviders::Add<MediationProvider>("Quvo.Ads.Mediation");

constexpr double secondsForLateReward = 2;

std::string Flag(bool on) { return on ? "true" : "false"; }

// The clock counts seconds, and the cast drops fractions of a millisecond: a moment of 10.0 seen
// at 12.5 gives 2500.
int MillisecondsSince(double moment) { return static_cast<int>((Clock::RealTime() - moment) * 1000); }

// An ad that is being shown. Listens to the mediation until it is destroyed.
class MediationAd : public AbstractAd {
public:
    using AbstractAd::AbstractAd;

private:
    void PresentAd() override {
        AdMediation& mediation = AdMediation::Instance();
        AdMediation::UnitEvents& events = mediation.Events(Unit);
        events.Opened.Add(this, &MediationAd::OnAdShown);
        events.Rewarded.Add(this, &MediationAd::OnRewarded);
        events.Closed.Add(this, &MediationAd::Close);
        events.ShowFailed.Add(this, &MediationAd::Fail);
        // An error while loading the next interstitial means that this one has failed, too.
        if (Unit == AdUnitTypes::interstitial) events.LoadFailed.Add(this, &MediationAd::Fail);
        mediation.Show(Unit, PlacementName);
    }
    void OnRewarded(const AdReward& reward) {
        OnAdSuccess(reward);
        if (isClosing) OnAdClosed();
    }
    // A rewarded ad may close before its reward arrives. If there is none yet, the end is put off
    // by 2 seconds, in which OnRewarded can still report success. The weak reference skips the
    // delayed call if the ad has been destroyed meanwhile.
    void Close() {
        isClosing = true;
        if (Unit == AdUnitTypes::interstitial || Status() == AdStatus::Success) return OnAdClosed();
        Delay(secondsForLateReward).WhenDone([self = WeakRef(this)] {
            if (self) self->OnAdClosed();
        });
    }
    void Fail(const AdError& error) {
        // Once the ad is closing, an error no longer concerns it: a failed load then belongs to
        // the next interstitial.
        if (isClosing) return;
        if (Unit == AdUnitTypes::interstitial)
            logger.ErrorFormat("Interstitial error: {}", error.ErrorType);
        else
            logger.ErrorFormat("rewarded video ad show failed with error {}, {}", error.ErrorCode, error.ErrorType);
        OnAdFailure();
    }

    bool isClosing = false;
};

}  // namespace

// The queues must stand in the order of the enum's values, because RequestAd uses the unit as the
// index.
MediationProvider::MediationProvider(const Log& logger, AdEvents* events)
    : BaseAdManagerProvider(logger, events),
      loadQueues{LoadQueue(*this, AdUnitTypes::rewarded_video), LoadQueue(*this, AdUnitTypes::interstitial)} {}

// --- the start

Task<> MediationProvider::Initialize(const AdConfiguration& newConfiguration, const AdUserData& user,
                                     bool disableAutoAdLoading) {
    configuration = newConfiguration;
    isLoadedManually = disableAutoAdLoading;
    // Checked before any listener is added, so that a failed start leaves no subscriptions behind.
    if (configuration.AppId(user).empty()) {
        logger.Error("App Key for IronSource cannot be empty.");
        throw InvalidOperationException("App Key for IronSource cannot be empty");
    }
    // In automatic mode the mediation loads rewarded ads without a call to BeginLoading, so the
    // first loading time is counted from here.
    if (isLoadedManually)
        mediation.SetManualLoadRewardedVideo();
    else
        Of(AdUnitTypes::rewarded_video).loadingSince = Clock::RealTime();
    for (const AdUnitTypes unit : allAdUnits) ListenTo(unit);
    ListenToBanner();
    mediation.InitializationCompleted.Add(this, [this] { initialized.SetResult(); });
    mediation.SegmentReceived.Add(this, [this](const std::string& segment) { events.OnSegmentReceived(segment); });
    // The handling is posted to the main queue with a copy of the data. The weak reference is
    // checked there, because the provider may be gone by then.
    mediation.ImpressionDataReady = [self = WeakRef(this)](const ImpressionData& seen) {
        MainQueue::Post([self, seen] {
            if (self) self->ReportImpression(seen);
        });
    };
    if (configuration.Debug) mediation.SetMetaData("is_test_suite", "enable");
    StartMediation(user);
    mediation.SetAdaptersDebug(configuration.Debug);
    mediation.ShouldTrackNetworkState(configuration.ShouldTrackNetworkState);
    if (configuration.Debug && configuration.ValidateOnInitialize) mediation.ValidateIntegration();
    return initialized.GetTask();
}

// Starts the mediation, or restarts it for another player, which drops the loaded ads. Children and adults have
// different keys.
void MediationProvider::StartMediation(const AdUserData& user) {
    // Identity, consent and protection flags are set before Init, so that it doesn't run with
    // those of the previous player.
    SetUserData(user);
    SetPrivacyFlags(configuration.IsChildDirected(user.Age), user.ConsentGiven());
    mediation.Init(configuration.AppId(user), configuration.AdUnits());
}

void MediationProvider::SetUserData(const AdUserData& user) {
    const auto created = std::chrono::floor<std::chrono::seconds>(user.UserCreationDate);
    mediation.SetMetaData("do_not_sell", Flag(!user.ConsentGiven()));
    mediation.SetMetaData("Facebook_IS_CacheFlag", "ALL");
    mediation.SetUserId(user.UserId);
    mediation.SetConsent(user.ConsentGiven());
    const Value::Map segment{{"level", user.Level},         {"userCreationDate", created.time_since_epoch().count()},
                             {"iapt", user.NumberOfIAPs},   {"age", user.Age},
                             {"isPaying", user.IsPaying()}, {"customs", user.AllCustomParameters()}};
    if (configuration.Debug) {
        std::string entries;
        for (const auto& [key, value] : segment) entries += key + ": " + PlainText(value) + ", ";
        logger.Info("Setting user segment: " + entries + ".");
    }
    mediation.SetSegment(segment);
}

// Each network has its own name for the same protection.
void MediationProvider::SetPrivacyFlags(bool isChild, bool hasConsent) {
    // A child is restricted even with consent. An adult without consent gets "true" for just the
    // two flags that use this value, and "false" for the others.
    const bool restricted = isChild || !hasConsent;
    const std::pair<const char*, bool> flags[] = {
        {"AdMob_TFCD", isChild},
        {"AdMob_TFUA", isChild},
        {"AppLovin_AgeRestrictedUser", isChild},
        {"is_child_directed", isChild},
        {"is_deviceid_optout", restricted},
        {"AdColony_COPPA", isChild},
        {"AdColony_APP_Child_Directed", restricted},
        {"VideoNetwork_COPPA", isChild},
        {"Vungle_coppa", isChild},
        {"HyprMX_ageRestricted", isChild},
        {"InMobi_AgeRestricted", isChild},
    };
    // Flags that are off are sent as well, so that a change from a child to an adult overwrites
    // the earlier "true".
    for (const auto& [key, on] : flags) mediation.SetMetaData(key, Flag(on));
}

// --- events of the mediation

void MediationProvider::ListenTo(AdUnitTypes unit) {
    const auto report = [this, unit](const char* type) {
        return [this, unit, type](const AdError& error) { events.Of(unit).OnAdError(type, error.ErrorCode); };
    };
    AdMediation::UnitEvents& unitEvents = mediation.Events(unit);
    unitEvents.Available.Add(this, [this, unit](const AdInfo& info) {
        ReportLoaded(unit, info);
        events.OnAvailabilityChanged();
    });
    unitEvents.LoadFailed.Add(this, report("load_fail"));
    unitEvents.ShowFailed.Add(this, report("show_fail"));
    unitEvents.Closed.Add(this, [this, unit] { Of(unit).playingSince.reset(); });
    // The mediation is now loading the next ad automatically.
    unitEvents.Unavailable.Add(this, [this, unit] {
        // A start time that is already set is kept, so that repeated events don't shorten the
        // measured time.
        if (!isLoadedManually && !Of(unit).loadingSince) Of(unit).loadingSince = Clock::RealTime();
        events.OnAvailabilityChanged();
    });
}

void MediationProvider::BeginLoading(AdUnitTypes unit) {
    Of(unit).loadingSince = Clock::RealTime();
    events.Of(unit).OnAdRequested();
}

void MediationProvider::ReportLoaded(AdUnitTypes unit, AdInfo info) {
    // Taking the start time out makes each load count once: if the mediation announces an ad again
    // without a new start, no loading is reported.
    const std::optional<double> since = std::exchange(Of(unit).loadingSince, {});
    if (!since) return;
    info.LoadingTimeMS = MillisecondsSince(*since);
    events.Of(unit).OnAdLoaded(info);
}

void MediationProvider::ReportImpression(ImpressionData seen) {
    for (const AdUnitTypes unit : allAdUnits) {
        // The unit is matched by its name. The display time is added for the first impression
        // since CreateAd, and only if the ad hasn't closed yet; otherwise the impression is passed
        // on as it came.
        if (NameOf(unit) != seen.AdUnit) continue;
        if (const auto since = std::exchange(Of(unit).playingSince, {}))
            seen.AdDisplayTimeMS = MillisecondsSince(*since);
    }
    events.OnAdImpressionSuccess(seen);
}

// --- rewarded ads and interstitials

void MediationProvider::LoadQueue::OnStartRequest(const AdRequest&) {
    if (provider.mediation.IsAvailable(unit)) return;
    if (unit == AdUnitTypes::rewarded_video && !provider.isLoadedManually) return;
    // The start time has to be set before Load, or an ad that is ready at once would go
    // unreported.
    provider.BeginLoading(unit);
    provider.mediation.Load(unit);
}

void MediationProvider::RequestAd(AdUnitTypes unit, AdRequest request) {
    // The caller's retries and timeout are replaced by the configured ones, and only requests of
    // type Multiple get retries.
    request.Retries = request.Type == RequestType::Multiple ? configuration.MaxAdRequestRetries : 0;
    request.Timeout = configuration.RequestConfig(unit).RequestTimeout;
    loadQueues.at(static_cast<std::size_t>(unit)).EnqueueRequest(std::move(request));
}

std::unique_ptr<AbstractAd> MediationProvider::CreateAd(AdUnitTypes unit, const std::string& placement) {
    // The display time counts from here, so it includes the wait until the ad opens.
    Of(unit).playingSince = Clock::RealTime();
    return std::make_unique<MediationAd>(unit, placement, logger);
}

// --- the banner

void MediationProvider::ListenToBanner() {
    AdMediation::UnitEvents& unitEvents = mediation.Events(AdUnitTypes::banner);
    const auto logBanner = [this](const char* what) { logger.Info(what + ToJson(banner)); };
    unitEvents.Available.Add(this, [this, logBanner](const AdInfo& info) {
        banner = info;
        logBanner("Banner Ad loaded ");
        EndBannerLoad({});
    });
    unitEvents.LoadFailed.Add(this, [this](const AdError& error) { EndBannerLoad(error); });
    unitEvents.Clicked.Add(this, [logBanner] { logBanner("Banner Ad clicked: "); });
    unitEvents.LeftApplication.Add(this, [logBanner] { logBanner("Banner Ad leave app: "); });
    unitEvents.Opened.Add(this, [this, logBanner] {
        logBanner("Banner Ad fullscreen: ");
        events.OnAnyAdOpened();
    });
    unitEvents.Closed.Add(this, [this, logBanner] {
        logBanner("Banner Ad fullscreen dismiss: ");
        events.OnAnyAdClosed();
    });
}

Task<std::optional<AdError>> MediationProvider::LoadBanner(const std::string& placement, const BannerSize& size,
                                                           BannerPosition position) {
    // A load that is still pending is cancelled, so that its caller isn't left waiting when the
    // new one takes its place.
    if (bannerLoad) bannerLoad->SetCancelled();
    bannerLoad.emplace();
    // Taken before the mediation is called, because a reply during that call would empty
    // `bannerLoad`.
    const auto loading = bannerLoad->GetTask();
    logger.Info("Banner Ad load started:" + placement);
    BeginLoading(AdUnitTypes::banner);
    mediation.LoadBanner(size, position, placement);
    // Keeps the banner hidden until ShowBanner is called.
    mediation.HideBanner();
    return loading;
}

void MediationProvider::EndBannerLoad(std::optional<AdError> error) {
    if (error) logger.Error("Banner Ad load fail: " + error->ToString());
    // Emptied before the result is set, so that code resumed by it can start another load without
    // losing it. A reply that arrives while no load is pending is dropped here.
    if (const auto load = std::exchange(bannerLoad, {})) load->SetResult(std::move(error));
}

}  // namespace brisklane
