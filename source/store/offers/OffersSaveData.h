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

// The time by which offers of this type run: the clock of all events for universal offers, the device's clock for
// others.
LocalTime OfferClock(eOfferType type);

// The player's current or last offer of one type.
struct OfferSlot {
    std::string Id;
    LocalTime End;  // end of the showing, by `OfferClock`; unused for one-time offers
    // When the next offer may start. Unused for universal offers. `std::nullopt` for a one-time offer that hasn't
    // ended.
    std::optional<LocalTime> Expires;
    std::string FollowUpId;
};

// The player's current and past offers, saved in the profile.
class OffersSaveData {
public:
    // Returns `std::nullopt` if nothing has been saved or the data is damaged.
    static std::optional<OffersSaveData> GenerateFromSave();

    const OfferSlot& Of(eOfferType type) const { return slots[static_cast<std::size_t>(type)]; }
    bool IsOfferPurchased(const std::string& offerId) const;
    bool IsOfferSurfaced(const std::string& offerId) const;

    // `Begin`, `OfferPurchase` and `OfferClosed` also save the data.
    void Begin(eOfferType type, const OfferConfigData& offer, LocalTime end);
    void OfferPurchase(const OfferConfigData& offer);
    // Ends a one-time offer that the player has declined. Other offers continue.
    void OfferClosed(const OfferConfigData& offer);

private:
    void End(eOfferType type, std::int64_t cooldown, const std::string& followUp);
    void SaveData() const;

    std::array<OfferSlot, 3> slots;  // by eOfferType
    std::vector<std::string> purchased;
    std::vector<std::string> surfaced;
};

}  // namespace brisklane
