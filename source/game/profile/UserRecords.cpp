/*
 * Turns saved texts and counters into what the game works with: names into tutorial events, a
 * dated count into today's count, and a separated text into a list and back.
 */
#include "game/profile/UserRecords.h"

#include <boost/algorithm/string/join.hpp>

#include "game/profile/SavedList.h"

namespace brisklane {

using namespace engine;

std::vector<eUnforcedFtueEvent> UnforcedFtueSaveData::UnforcedFtueData() const {
    std::vector<eUnforcedFtueEvent> events;
    for (const std::string& name : SplitList(names)) {
        eUnforcedFtueEvent event;
        if (boost::describe::enum_from_string(name.c_str(), event))
            events.push_back(event);
        else
            saved::LogUnreadable("UnforcedFtueData", name);
    }
    return events;
}

void UnforcedFtueSaveData::Add(eUnforcedFtueEvent event) {
    // Appends to the raw text, so names that UnforcedFtueData() can't read are kept.
    const std::string seen = names;
    const std::string name = boost::describe::enum_to_string(event, "");
    names = seen.empty() ? name : seen + "," + name;
}

int FreeAdCount::Today() const {
    const auto day = [](UtcTime moment) { return std::chrono::floor<std::chrono::days>(Clock::ToLocal(moment)); };
    const UtcTime now = Clock::UtcNow();
    // Without a saved time, the count is taken as today's.
    return day(TimeStamp.Get().value_or(now)) == day(now) ? Count.Get() : 0;
}

void FreeAdCount::CountOne() {
    // Has to come before the new time is saved. Today() returns 0 on a new day, but with the new
    // time, yesterday's count would pass as today's.
    Count = Today();
    Count.Add(1);
    TimeStamp = Clock::UtcNow();
}

PromoData::PromoData() : GamesInstallRewarded(SplitList(rewarded, '~')) {}
void PromoData::SaveGamesInstallRewarded() { rewarded = boost::join(GamesInstallRewarded, "~"); }

}  // namespace brisklane
