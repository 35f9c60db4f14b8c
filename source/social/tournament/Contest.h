#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Guid.h"
#include "engine/core/Task.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"
#include "game/profile/SavedRecord.h"
#include "game/rewards/GenericRewardData.h"
#include "game/timers/EventDays.h"
#include "game/timers/EventWindow.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/tournament/ContestTimes.h"
#include "social/tournament/PlayerEntryData.h"
#include "social/tournament/UnpostedStars.h"

namespace brisklane {

// The state of a weekly contest: the running one, a finished one whose reward is still unpaid, and stars that the
// backend hasn't confirmed yet. `Data` describes the contest of one week.
template <class Data>
class Contest {
public:
    // The keys name values in the profile: unposted stars, the contest that is being ended, and the id of the request
    // to end it. `post` is the kind of message that posts stars. `week` lists everything that the profile stores about
    // one week.
    Contest(const char* starsKey, OutboxKind post, const char* endingKey, const char* endIdKey, EventWindow week)
        : unposted(starsKey, post), endingKey(endingKey), ending(endingKey), endId(endIdKey), week(std::move(week)) {}

    std::optional<Data> current;
    std::optional<Data> old;
    UnpostedStars unposted;

    // The old contest, from the first request to end it until its reward has been paid.
    std::optional<Data> Ending() const { return ReadSavedRecord<Data>(endingKey, ending); }

    // Stores the backend's reply as the current or the old contest. `clear` must remove the profile's data about
    // another week. Returns false if the reward of another contest is still unpaid; `old` is then that contest.
    template <class Response>
    bool Apply(const Response& response, Data contest, const std::function<void()>& clear) {
        auto endingContest = Ending();
        ClearLocalData();
        if (endingContest && endingContest->StartTime.at != response.start.at) {
            // End this contest first. The backend then moves on to the next one.
            old = std::move(endingContest);
            return false;
        }
        if (endingContest) ClearEnding();  // the request to end it never arrived
        SwitchToWeek(FromProfileTime(response.end.at), clear);
        const engine::DateTime end = ToDevice(response.end);
        contest.StartTime = response.start;
        contest.EndTime = AddSettlingTime(end);
        (IsOver(end) ? old : current) = std::move(contest);
        return true;
    }

    // Returns the prizes by rank: for a finished contest those that the player saw last, otherwise those of the
    // document, which may have changed since. `saved` is the last contest on this device.
    template <class Response>
    static std::vector<GenericRewardData> Prizes(const Response& response, const std::optional<Data>& saved,
                                                 const std::vector<GenericRewardData>& latest) {
        const bool isKnown = saved && saved->StartTime.at == response.start.at;
        return isKnown && IsOver(ToDevice(response.end)) ? saved->Rewards : latest;
    }

    // Asks the backend to end the old contest. Grant the reward in `callback`: the player then gets it exactly once,
    // even if the game is killed at any point and the player continues on another device.
    engine::Task<> End(engine::Task<bool> (*request)(const std::string& id), std::function<void(bool ended)> callback) {
        if (old) {
            const SaveTransaction now;
            ending = engine::ToJson(*old);
            // Repeat the same id at each attempt. Don't derive it from the week, because a wrong clock can end the same
            // week twice.
            if (endId.Get().empty()) endId = NewGuid();
        }
        // The backend forgets the contest when it ends. Other devices then only know of the reward from the profile.
        if (const WeakRef profiles = CloudProfileDataManager::Instance()) {
            const bool isSaved = AWAIT(profiles->SaveOnline());
            // Another device may have ended the contest.
            if (!isSaved || endId.Get().empty()) co_return callback(false);
        }
        const bool ended = AWAIT(request(endId));
        const SaveTransaction once;
        if (ended) ClearEnding();
        callback(ended);
    }

    // Keeps the player's old rank if the backend's list doesn't contain the player.
    template <class Member>
    static void SetStandings(Data& contest, std::vector<Member> members) {
        contest.GroupData.emplace().Players = RankPlayers(std::move(members));
        const int rank = RankOf(Account().UserId(), contest.GroupData->Players);
        if (rank > 0) contest.Rank = rank;
    }

    void ClearLocalData() {
        current.reset();
        old.reset();
    }

private:
    void ClearEnding() { ending = endId = std::string(); }

    // Prepares the profile for the week that ends at this time. The end identifies the week, even if the clock is
    // wrong.
    void SwitchToWeek(engine::LocalTime end, const std::function<void()>& clear) {
        const engine::LocalTime known = week.End();
        if (end == known) return;
        const SaveTransaction change;
        week.Leave();
        if (known != engine::LocalTime()) clear();  // older versions didn't save which week the stars belong to
        week.Enter(end);
    }

    const char* endingKey;
    Saved<std::string> ending;
    Saved<std::string> endId;
    EventWindow week;
};

}  // namespace brisklane
