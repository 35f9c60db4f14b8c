/*
 * Saves when an offer was last shown at a placement and compares that time with the placement's
 * cooldown. OfferShown starts a pause, CanShowOffer only reads it, and OfferExpired deletes it for
 * each placement. The cooldown is looked up at every check, so a changed configuration also
 * affects pauses that are already running.
 */
#include "store/offers/OfferPlacementManager.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/data/Preferences.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/utilities/Utility.h"
#include "store/offers/OfferRules.h"

namespace brisklane::OfferPlacementManager {
namespace {

constexpr int usualCooldown = 300;

// The enumerator's name is part of the saved key, so renaming a placement forgets its pauses.
std::string KeyOf(const std::string& offerId, ePlacementForOffer placement) {
    return std::string("OfferShown-") + boost::describe::enum_to_string(placement, "") + offerId;
}

}  // namespace

void OfferShown(const std::string& offerId, ePlacementForOffer placement) {
    // Rounded down, so that the saved time isn't later than the showing itself.
    const double now = std::floor(Util::ConvertToTimestamp(Clock::LocalNow()));
    Preferences::SetText(KeyOf(offerId, placement), Format("{0:0}", now));
}

// With 300 seconds, an offer shown at 12:00:00 is refused until 12:04:59 and allowed from
// 12:05:00. A saved text that isn't a number counts as never shown.
bool CanShowOffer(const std::string& offerId, ePlacementForOffer placement) {
    const std::optional<LocalTime> shown = ReadOfferTime(Preferences::GetText(KeyOf(offerId, placement)));
    const LocalTime now = Clock::LocalNow();
    // Ignore a time in the future, because it was saved while the clock was wrong.
    return !shown || *shown > now || now - *shown >= std::chrono::seconds(CoolDownTimer(placement));
}

void OfferExpired(const std::string& offerId) {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ePlacementForOffer>>(
        [&](auto placement) { Preferences::Delete(KeyOf(offerId, placement.value)); });
}

int CoolDownTimer(ePlacementForOffer placement) {
    const auto& miscellaneous = LoadedGameConfigurations::Instance().miscellaneousConfigs;
    if (!miscellaneous) return usualCooldown;
    const auto& cooldowns = miscellaneous->OffersPlacementCooldown;
    const auto found = std::ranges::find(cooldowns, placement, &OfferPlacementCooldown::Placement);
    return found == cooldowns.end() ? usualCooldown : found->CoolDownSecs;
}

}  // namespace brisklane::OfferPlacementManager
