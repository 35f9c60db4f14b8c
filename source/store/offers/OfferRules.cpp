/*
 * Decides who may get an offer, when it ends and whether its document makes sense. TypeOf and
 * ReadOfferTime turn the document's texts into values, or into nullopt if they are invalid.
 * IsEligible combines the small Matches tests with the time window, and WhyInvisible reuses the
 * level test to find offers that nobody can pass. Nothing is saved here.
 */
#include "store/offers/OfferRules.h"

#include <algorithm>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "engine/scene/ReadText.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {
namespace {

// Universal offers are shown for a day longer than their document says.
constexpr std::chrono::hours universalExtra{24};

// A universal offer with a limit below 1 is open to all levels: 0 to 50 accepts level 80. For the
// other types the same limits refuse it.
bool MatchesLevel(const UserOfferSegment& segment, eOfferType type, int level) {
    const bool counts = type != eOfferType::UNIVERSAL || (segment.MinLevel >= 1 && segment.MaxLevel >= 1);
    return !counts || (segment.MinLevel <= level && level <= segment.MaxLevel);
}

// "spender" stands for every bracket but "non_spender", other values must match exactly, and an
// empty one accepts everybody.
bool MatchesBracket(const std::string& wanted, const std::string& bracket) {
    if (wanted == "spender") return bracket != "non_spender";
    return wanted.empty() || wanted == bracket;
}

bool MatchesCountry(const UserOfferSegment& segment, const std::string& country) {
    if (segment.Countries.empty()) return true;
    const bool listed = std::ranges::count(segment.Countries, country) > 0;
    // ExcludeNations turns the list around: a listed country passes if it is false, an unlisted
    // one if it is true.
    return listed != segment.ExcludeNations;
}

// Both ends are included. An offer that ends on 10 June at 12:00 is open until 11 June at 12:00.
// OfferEndTime adds the same extra day, and the two must agree.
bool IsInWindow(const OfferConfigData& offer, LocalTime now) {
    const auto start = ReadOfferTime(offer.StartTime), end = ReadOfferTime(offer.EndTime);
    return start && end && *start <= now && now <= *end + universalExtra;
}

}  // namespace

OfferCustomer OfferCustomer::Now() {
    const UserData& player = Player();
    return {player.CurrentMatchThreeLevel, std::string(player.GetSpenderBracket()), player.PlayerCountry,
            boost::describe::enum_to_string(player.UserSegment.Get(), "")};
}

std::optional<eOfferType> TypeOf(const OfferConfigData& offer) {
    eOfferType type;
    // `type` has no value until the conversion succeeds, so it must not be read before.
    if (!boost::describe::enum_from_string(offer.OfferType.c_str(), type)) return {};
    return type;
}

std::optional<LocalTime> ReadOfferTime(const std::string& milliseconds) {
    try {
        return Util::ConvertTimeStampToDateTime(ReadNumber(milliseconds));
    } catch (const FormatException&) {
        return {};
    }
}

bool IsEligible(const OfferConfigData& offer, const OfferCustomer& player, LocalTime pacificNow) {
    const std::optional<eOfferType> type = TypeOf(offer);
    const UserOfferSegment& segment = offer.UserOfferSegment;
    const bool everySegment = segment.UserSegment.empty() || segment.UserSegment == "NONE";
    // The type is tested first, since the later conditions dereference it. Only universal offers
    // have a window; the others run for their duration from the moment they start.
    return type && MatchesLevel(segment, *type, player.Level) &&
           MatchesBracket(segment.SpenderBrackets, player.SpenderBracket) && MatchesCountry(segment, player.Country) &&
           (everySegment || segment.UserSegment == player.Segment) &&
           (*type != eOfferType::UNIVERSAL || IsInWindow(offer, pacificNow));
}

std::string WhyInvisible(const OfferConfigData& offer) {
    // Earlier than any offer. Such a time is in seconds instead of milliseconds.
    constexpr LocalTime longAgo = std::chrono::local_days(std::chrono::year(2020) / 1 / 1);
    const eOfferType type = TypeOf(offer).value();
    const UserOfferSegment& segment = offer.UserOfferSegment;
    // Tries the lowest level that could match. For 20 to 10 that is 20, which is above the last
    // level, so no other level can pass either.
    if (!MatchesLevel(segment, type, std::max(segment.MinLevel, 1)))
        return "its last level is lower than its first one";
    if (type == eOfferType::PLAYER_SPECIFIC && offer.Duration == 0) return "its duration is 0";
    if (type != eOfferType::UNIVERSAL) return "";
    const auto start = ReadOfferTime(offer.StartTime), end = ReadOfferTime(offer.EndTime);
    // For example, 1700000000 is a time in 2023 if read as seconds, but 20 January 1970 as
    // milliseconds.
    if (!start || !end || *start < longAgo || *end < longAgo) return "its times must be in milliseconds since 1970";
    return *end < *start ? "it ends before it starts" : "";
}

// A universal offer has a fixed end, whenever it is shown. For the other types each call counts
// from now, so a later call gives a later end.
LocalTime OfferEndTime(const OfferConfigData& offer) {
    if (TypeOf(offer) == eOfferType::UNIVERSAL)
        return ReadOfferTime(offer.EndTime).value_or(LocalTime()) + universalExtra;
    return Clock::LocalNow() + ToTicks(static_cast<double>(offer.Duration));
}

}  // namespace brisklane
