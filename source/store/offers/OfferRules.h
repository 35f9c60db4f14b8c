#pragma once

#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

struct OfferCustomer {
    static OfferCustomer Now();

    int Level = 0;
    std::string SpenderBracket;
    std::string Country;
    std::string Segment;
};

std::optional<eOfferType> TypeOf(const OfferConfigData& offer);

// Parses a time in the document, which is in milliseconds since 1970 on the clock of all events. Returns `std::nullopt`
// if the text isn't a number.
std::optional<LocalTime> ReadOfferTime(const std::string& milliseconds);

// True if the offer may start now for this player. Ignores earlier purchases.
bool IsEligible(const OfferConfigData& offer, const OfferCustomer& player, LocalTime pacificNow);

// Returns the reason why no player can ever see the offer, or "" if some can. The offer's type must be valid.
std::string WhyInvisible(const OfferConfigData& offer);

// Returns when a showing that starts now will end.
LocalTime OfferEndTime(const OfferConfigData& offer);

}  // namespace brisklane
