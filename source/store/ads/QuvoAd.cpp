/*
 * Sends requests to the ad library with a stop token, so that the latest one can be cancelled.
 */
#include "store/ads/QuvoAd.h"

#include "engine/device/Device.h"

namespace brisklane {

void QuvoAd::Close() {
    lastRequest.request_stop();
    Device::KeepScreenOn(false);
}

void QuvoAd::Request(AdUnitTypes unit, const std::string& placement, std::function<void(const AdResponse&)> answered) {
    // A stopped source can't be used again, so each request gets a new one. This doesn't cancel
    // the earlier request.
    lastRequest = {};
    LogInfo("{} Request {}", unit == AdUnitTypes::interstitial ? "QuvoInterstitialAd" : "QuvoRewardedAd", placement);
    AdRequest request;
    request.Placement = placement;
    request.Cancellation = lastRequest.get_token();
    request.ResponseCallback = std::move(answered);
    AdManager::Instance().Request(unit, std::move(request));
}

}  // namespace brisklane
