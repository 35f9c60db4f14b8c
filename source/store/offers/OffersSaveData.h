#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Clock.h"

namespace brisklane {

using namespace engine;

struct OfferConfigData;

BOOST_DEFINE_ENUM_CLASS(eOfferType, UNIVERSAL, PLAYER_SPECIFIC, ONE_TIME_SURFACE)

// The clock by which offers of a kind run: universal ones by that of all events, the others by the device's.
LocalMoment OfferClock(eOfferType type);

// Moments inside the record, the same on all devices. One that can't be read has passed long ago.
std::string ToOfferTime(LocalMoment moment);
LocalMoment FromOfferTime(const std::string& text);

// Which offers the player has now and had before. It follows the player's account.
struct OffersSaveData {
    std::string PlayerOfferId;
    std::string PlayerOfferEndTime;     // no longer shown
    std::string PlayerOfferExpireTime;  // the next one may come
    std::string PlayerFollowupOfferId;
    std::string UniversalOfferId;
    std::string UniversalOfferEndTime;
    std::string UniversalFollowupOfferId;
    std::vector<std::string> OneTimeOffersPurchaseList;
    std::string OneTimeSurfaceOfferId;
    std::string OneTimeSurfaceOfferExpireTime;  // empty until it was closed or bought
    std::string OneTimeSurfaceFollowupOfferId;
    std::vector<std::string> OneTimeSurfaceOffersList;

    // None when there is none, or none that can be read.
    static std::optional<OffersSaveData> GenerateFromSave();
    void SaveData() const;

    bool IsOfferPurchased(const std::string& offerId) const;
    bool IsOfferSurfaced(const std::string& offerId) const;

    // The following ones save the record.
    void CreatePlayerOFfer(const OfferConfigData& offer, LocalMoment endTime);
    void CreateUniversalOFfer(const OfferConfigData& offer, LocalMoment endTime);
    void CreateOneTimeSurfaceOFfer(const OfferConfigData& offer);
    void OfferPurchase(const OfferConfigData& offer);
    // A one-time surface that the player let go; other kinds stay.
    void OfferClosed(const OfferConfigData& offer);

private:
    void EndSurface(const OfferConfigData& offer, std::int64_t cooldown, const std::string& followUp);
};
BOOST_DESCRIBE_STRUCT(OffersSaveData, (),
                      (PlayerOfferId, PlayerOfferEndTime, PlayerOfferExpireTime, PlayerFollowupOfferId,
                       UniversalOfferId, UniversalOfferEndTime, UniversalFollowupOfferId, OneTimeOffersPurchaseList,
                       OneTimeSurfaceOfferId, OneTimeSurfaceOfferExpireTime, OneTimeSurfaceFollowupOfferId,
                       OneTimeSurfaceOffersList))

}  // namespace brisklane
