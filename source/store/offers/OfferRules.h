// Who gets which offer: pure rules over the document.
#pragma once

#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

// What the rules ask of a player.
struct OfferCustomer {
    static OfferCustomer Now();

    int Level = 0;
    std::string SpenderBracket;
    std::string Country;
    std::string Segment;
};

// None for a word that is no kind.
std::optional<eOfferType> TypeOf(const OfferConfigData& offer);

// Moments of the document: milliseconds since 1970 on the clock of all events. None for a text that is no number.
std::optional<LocalMoment> ReadOfferTime(const std::string& milliseconds);

// Whether the offer may begin now for this player, whatever was bought before.
bool MaySee(const OfferConfigData& offer, const OfferCustomer& player, LocalMoment pacificNow);

// Why nobody will ever see it, whose type is known; empty when somebody may.
std::string WhyUnseen(const OfferConfigData& offer);

// When the showing ends that begins now.
LocalMoment EndOfShowing(const OfferConfigData& offer);

}  // namespace brisklane
