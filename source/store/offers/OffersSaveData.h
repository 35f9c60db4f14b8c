#pragma once

#include <array>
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

// The offer of a kind that the player has, or had last.
struct OfferSlot {
    std::string Id;
    LocalMoment End;                     // of its showing, by OfferClock; a one-time surface has none
    std::optional<LocalMoment> Expires;  // the next one may come; none for a one-time surface that was not ended yet
    std::string FollowUpId;
};

// Which offers the player has now and had before. It follows the player's account.
class OffersSaveData {
public:
    // None when there is none, or none that can be read.
    static std::optional<OffersSaveData> GenerateFromSave();

    const OfferSlot& Of(eOfferType type) const { return slots[static_cast<std::size_t>(type)]; }
    bool IsOfferPurchased(const std::string& offerId) const;
    bool IsOfferSurfaced(const std::string& offerId) const;

    // The following ones save the record.
    void Begin(eOfferType type, const OfferConfigData& offer, LocalMoment end);
    void OfferPurchase(const OfferConfigData& offer);
    // A one-time surface that the player let go; other kinds stay.
    void OfferClosed(const OfferConfigData& offer);

private:
    void End(eOfferType type, std::int64_t cooldown, const std::string& followUp);
    void SaveData() const;

    std::array<OfferSlot, 3> slots;  // by eOfferType
    std::vector<std::string> purchased;
    std::vector<std::string> surfaced;
};

}  // namespace brisklane
