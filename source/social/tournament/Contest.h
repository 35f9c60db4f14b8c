#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Guid.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"
#include "game/timers/EventDays.h"
#include "game/timers/EventWindow.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/tournament/ContestTimes.h"
#include "social/tournament/KeptRecord.h"
#include "social/tournament/PlayerEntryData.h"
#include "social/tournament/UnpostedStars.h"

namespace brisklane {

// What the game knows of a weekly contest against others: the one that runs, the one that is over and still owes the
// player its reward, and the stars that the backend has yet to hear of. `Data` describes one week of it.
template <class Data>
class Contest {
public:
    using Done = std::function<void(bool)>;

    // Where the profile keeps the stars, what is being ended and by which message, and the week with all that the
    // player has in it; and what posts of stars are.
    Contest(const char* starsKey, OutboxKind post, const char* endingKey, const char* endIdKey, EventWindow week)
        : unposted(starsKey, post), endingKey(endingKey), ending(endingKey), endId(endIdKey), week(std::move(week)) {}

    std::optional<Data> current;
    std::optional<Data> old;
    UnpostedStars unposted;

    // The old one, from the moment in which the backend is asked to end it until its reward is paid.
    std::optional<Data> Ending() const { return ReadKept<Data>(endingKey, ending); }

    // The backend's answer about the player's contest: it becomes the current one, or the old one. `clear` forgets what
    // the profile holds of another week. False while the reward of another one is still to be paid.
    template <class Answer>
    bool Take(const Answer& answer, Data contest, const std::function<void()>& clear) {
        auto due = Ending();
        Forget();
        if (due && due->StartTime.at != answer.start.at) {
            // The backend goes on to another one when the player is done with this.
            old = std::move(due);
            return false;
        }
        if (due) ForgetEnding();
        ChangeTo(FromKept(answer.end.at), clear);
        const engine::DateTime end = ToDevice(answer.end);
        contest.StartTime = answer.start;
        contest.EndTime = Settled(end);
        (IsOver(end) ? old : current) = std::move(contest);
        return true;
    }

    // Asks the backend to end the old one. What the callback grants is the player's once, even if the game is killed
    // before, in or after this call.
    void End(const std::function<void(Done, const std::string& id)>& ask, Done callback) {
        if (old) {
            const SaveTransaction now;
            ending = engine::ToJson(*old);
            // The same across all tries. After a wrong clock the same week may have another end, with an id of its own.
            if (endId.Get().empty()) endId = NewGuid();
        }
        const auto answered = [this, callback = std::move(callback)](bool ended) {
            const SaveTransaction once;
            if (ended) ForgetEnding();
            callback(ended);
        };
        ask(answered, endId);
    }

    // The player's rank stays when the backend left the player out.
    template <class Member>
    static void SetStandings(Data& contest, std::vector<Member> members) {
        contest.GroupData.emplace().Players = RankPlayers(std::move(members));
        const int rank = RankOf(BackendServiceManager::Instance().UserId(), contest.GroupData->Players);
        if (rank > 0) contest.Rank = rank;
    }

    // Neither contest is known until they are read anew.
    void Forget() {
        current.reset();
        old.reset();
    }

private:
    // Drops the end that was begun: the backend has never heard of it.
    void ForgetEnding() { ending = endId = std::string(); }

    // From here on the profile holds what the player has in the week of this end: a name for it, on whatever clock.
    void ChangeTo(engine::LocalMoment end, const std::function<void()>& clear) {
        const engine::LocalMoment known = week.End();
        if (end == known) return;
        const SaveTransaction change;
        week.Leave();
        if (known != engine::LocalMoment()) clear();  // older games did not say whose stars the profile holds
        week.Enter(end);
    }

    const char* endingKey;
    Saved<std::string> ending;
    Saved<std::string> endId;
    EventWindow week;
};

}  // namespace brisklane
