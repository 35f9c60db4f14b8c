#pragma once

#include "engine/core/Task.h"
#include "engine/core/WeakRef.h"
#include "foundation/logging/Log.h"
#include "game/interfaces/Ads.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(AdStatus, Ready, Loading, Playing, Success, Failure)

// A full-screen ad that is shown once. Providers derive from it, show the ad and report its progress.
class AbstractAd : public WeakRefTarget {
public:
    AbstractAd(AdUnitTypes unit, std::string placementName, const Log& logger)
        : Unit(unit), PlacementName(std::move(placementName)), logger(logger) {}

    const AdUnitTypes Unit;
    const std::string PlacementName;
    AdStatus Status() const { return status; }
    int LoadingTimeMS() const { return loadingTimeMS; }  // from `Play` until the ad was on the screen

    // Call this only once. The task finishes when `AdDispatcher` reports the end of the ad.
    Task<AdResult> Play();

protected:
    virtual void PresentAd() = 0;

    void OnAdShown();
    void OnAdSuccess(const AdReward& reward);  // only needed for rewarded ads
    void OnAdClosed();
    void OnAdFailure();

    const Log logger;

private:
    void End(AdResult result);

    AdStatus status = AdStatus::Ready;
    double playedAt = 0;  // real time
    int loadingTimeMS = 0;
    AdReward reward;
    bool hasEnded = false;
    TaskSource<AdResult> ended;
};

}  // namespace brisklane
