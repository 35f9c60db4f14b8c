#pragma once

#include <functional>
#include <optional>

#include "engine/core/Singleton.h"
#include "social/tournament/Contest.h"
#include "social/tournament/StarTournamentData.h"
#include "social/tournament/StarsAhead.h"

namespace brisklane {

struct StarsTournamentResponse;

// The star tournament: a week in which every star counts that the player wins. Main thread.
class StarsTournamentManager : public engine::Singleton<StarsTournamentManager> {
public:
    static constexpr const char* CACHED_STARS = "StarTournamentCacheStars";

    // The one that runs; the player takes part once it has a group.
    const std::optional<StarTournamentData>& CurrentTournament() const { return contest.current; }
    // A tournament that is over and that the player has not ended yet.
    const std::optional<StarTournamentData>& OldTournamentData() const { return contest.old; }
    int CachedStars() const { return contest.unposted.Count(); }

    // Stars won in any level, for the tournament that is running now, also when it isn't known yet. The first post
    // makes the player take part.
    void PostScore(int starsCollected);
    // Reads both tournaments anew; answers in any case.
    void GetTournamentDetails(std::function<void()> callback);
    // The player is done with the tournament that is over. What the callback grants is the player's once, even if the
    // game is killed before, in or after this call: until then the tournament and its reward come back with each start.
    void EndTournament(std::function<void(bool ended)> callback);
    // Forgets the tournaments with the stars that were won for them; also when the player's account changes.
    void ClearTorunamentData();
    // The profile is another one: what is known of the tournaments is read anew.
    void Forget();

private:
    void TakeSaved();
    void Take(StarsTournamentResponse answer);

    StarsAhead ahead;
    Contest<StarTournamentData> contest{
        CACHED_STARS, OutboxKind::TournamentStars, "StarTournamentEnding", "StarTournamentEndingId",
        EventWindow("StarTournamentEndTime", std::chrono::days(7), {CACHED_STARS, "StarTournamentCacheStarsSent"})};
};

}  // namespace brisklane
