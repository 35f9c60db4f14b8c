#include "game/profile/FollowClock.h"

#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/WrongClock.h"
#include "game/BoostType.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

using namespace engine;

namespace {

// The keys of all such moments: the starts of lives and of boosters of each kind, and the end of doubled tickets.
std::vector<std::string> MomentKeys() {
    std::vector<std::string> keys{"InfiniteStartTime", "TicketDoublerEndTime"};
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<BoostType>>(
        [&keys](auto booster) { keys.push_back(std::string(booster.name) + "_start_time"); });
    return keys;
}

// How far the clock was set since the last look.
Ticks TakeChangeOfClock() {
    constexpr const char* key = "ClockMark";
    CustomDataManager& profile = *CustomDataManager::Instance();
    const std::string known = profile.GetString(key, ""), now = ClockMark();
    const Ticks change = SetSince(known);
    const bool isSameStart = known.substr(0, known.find(' ')) == now.substr(0, now.find(' '));
    if (change != Ticks(0) || !isSameStart) profile.AddString(key, now);
    return change;
}

}  // namespace

void FollowClock() {
    const Ticks change = TakeChangeOfClock();
    if (change == Ticks(0)) return;
    const SavedTogether moved;
    for (const std::string& key : MomentKeys()) {
        Saved<std::optional<Moment>> moment(key.c_str());
        if (moment.Get()) moment = *moment.Get() + change;
    }
}

}  // namespace brisklane
