/*
 * Starts the mediation, queues loads for each kind of advert, and plays one advert at a time. A
 * finished load leaves an entry in the unit's ready map, which says whether a backfill advert
 * stands in, and Play uses that entry up. Requests and plays throw until InitializationCompleted
 * has come, while the capping check just answers true.
 */
#include "store/adverts/library/AdManager.h"

#include "engine/core/Json.h"
#include "engine/data/Resources.h"
#include "store/adverts/library/AdUserData.h"
#include "store/adverts/library/PlayAdvert.h"
#include "store/adverts/library/StartMediation.h"

namespace brisklane {

void AdManager::Start(const Log& log, const AdUserData& user) {
    logger = log;
    if (reports) return logger.Warning("Cannot initialize the ad system twice");
    if (!user.Validate(logger)) return logger.Error("Invalid user data given. Check logs for more info.");
    logger.Info("Initializing Ad Manager");
    const auto text = Resources::Text("GeneratedBuildResources/AdConfiguration");
    if (!text) return logger.Error("Unable to get active configuration");
    configuration = FromJson<AdConfiguration>(*text);
    StartMediation(configuration, user, logger);

    // Made only after StartMediation has returned. As reports also marks the start as done, bad
    // data, a missing configuration or a thrown error leaves it empty and Start can run again.
    reports = std::make_unique<AdReports>();
    for (const AdUnitTypes unit : {AdUnitTypes::rewarded_video, AdUnitTypes::interstitial})
        Of(unit).requests = std::make_unique<AdRequestQueue>(unit, *reports);
    AdvertMediation::Instance().InitializationCompleted.Add([this] {
        isInitialized = true;
        OnProviderInitialized();
    });
}

void AdManager::Demand(const std::string& placement) const {
    if (!isInitialized) throw AdManagerNotInitialized();
    if (placement.empty()) throw ArgumentException("Invalid placement ''");
}

// The game's rules hold back any advert. The networks' cap is skipped for a placement whose ready
// advert is a backfill, since the networks do not deliver it.
bool AdManager::IsCapped(AdUnitTypes unit, const std::string& placement) const {
    if (!isInitialized || Capping.IsPlacementCapped(unit, placement)) return true;
    const auto ready = Of(unit).ready.find(placement);
    const bool isBackfilled = ready != Of(unit).ready.end() && ready->second;
    return !isBackfilled && AdvertMediation::Instance().IsPlacementCapped(unit, placement);
}

void AdManager::Request(AdUnitTypes unit, const std::string& placement, RequestType type,
                        std::function<void(bool isReady)> callback) {
    Demand(placement);
    // HasReady is false from here until the answer comes, even if an advert was ready before.
    Of(unit).ready.erase(placement);
    // The callback runs long after this call, so it keeps copies of the placement and the caller's
    // callback. With the default 10 retries and 20 seconds, a Multiple request makes up to 11
    // tries.
    Of(unit).requests->Enqueue({.Callback =
                                    [=, this](bool isLoaded) {
                                        const bool isReady = Accept(unit, placement, isLoaded);
                                        if (callback) callback(isReady);
                                    },
                                .Retries = type == RequestType::Multiple ? configuration.MaxAdRequestRetries : 0,
                                .Timeout = static_cast<double>(configuration.RequestConfig(unit).RequestTimeout)});
}

bool AdManager::Accept(AdUnitTypes unit, const std::string& placement, bool isLoaded) {
    // Backfill is asked only when the mediation has loaded nothing. The map then holds true for a
    // backfill and false for a mediation advert.
    const bool isReady = isLoaded || BackfillAdverts::Get().IsAvailable(unit);
    if (isReady) Of(unit).ready[placement] = !isLoaded;
    return isReady;
}

bool AdManager::HasReady(AdUnitTypes unit, const std::string& placement) const {
    return Of(unit).ready.contains(placement);
}

Task<AdvertResult> AdManager::Play(AdUnitTypes unit, std::string placement) {
    Demand(placement);
    if (isAdPlaying) co_return AdvertResult::Failed;
    // Taking the entry out means one load serves one play. Without an entry the advert is played
    // through the mediation.
    const auto ready = Of(unit).ready.extract(placement);
    const bool isBackfilled = ready && ready.mapped();
    if (!isBackfilled) reports->OnWillPlay(unit, placement);
    // Set before the first wait, so a second Play in the meantime returns Failed.
    SetAdPlaying(true);
    AdvertResult result = AdvertResult::Failed;
    try {
        const Task<AdvertResult> playing =
            isBackfilled ? BackfillAdverts::Get().Show(unit, placement) : PlayAdvert(unit, placement, logger);
        result = co_await playing;
    } catch (...) {
        // The result is still Failed here, and going on past the catch lets the flag be cleared
        // and OnAnyAdClosed be raised after an error too.
        LogCaught("advert");
    }
    SetAdPlaying(false);
    reports->OnPlayed(unit);
    co_return result;
}

void AdManager::SetAdPlaying(bool playing) {
    isAdPlaying = playing;
    playing ? OnAnyAdOpened() : OnAnyAdClosed();
}

void AdManager::OnApplicationPause(bool paused) {
    if (reports) AdvertMediation::Instance().OnApplicationPause(paused);
}

}  // namespace brisklane
