#pragma once

#include <functional>
#include <optional>

#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "social/league/LeagueData.h"
#include "social/tournament/Contest.h"

namespace brisklane {

struct LeagueResponse;

// The league of those who have won all levels: a week with stages of its own, the same for all. Main thread.
class LeagueManager : public engine::Singleton<LeagueManager> {
public:
    static constexpr const char* CACHED_STARS = "LeagueCacheStars";
    using Done = std::function<void(bool)>;

    const std::optional<LeagueData>& CurrentLeague() const { return contest.current; }
    // A league that is over and that the player has not ended yet.
    const std::optional<LeagueData>& OldLeague() const { return contest.old; }
    int CachedStars() const { return contest.unposted.Count(); }
    // The player has entered the league, or waits for its reward.
    bool IsLeagueActive() const { return leagueActive != 0; }
    // The level of a stage, from 1; past the last one the stages begin anew.
    int LevelOfStage(int stage) const;

    // Reads both leagues anew; answers in any case.
    void GetLeagueDetails(std::function<void()> callback);
    // The standings of the current league, else of the old one.
    void GetLeagueScore(Done callback);
    // Any post makes the player take part, even one without stars.
    void PostScore(int starsCollected, Done callback = {}, bool dontPostZero = true);
    // The player is done with the league that is over. What the callback grants is the player's once, even if the game
    // is killed before, in or after this call: until then the league and its reward come back with each start.
    void EndLeague(Done callback);
    // Forgets the leagues with all that the player has in them; also when the player's account changes.
    void ClearLeagueData();
    // The profile is another one: what is known of the leagues is read anew.
    void Forget();

private:
    // Makes it the current league, or the old one. False while the reward of another one is still to be paid.
    bool Take(const LeagueResponse& answer);
    void FetchStandings(std::function<void()> callback);
    void Join();

    Saved<int> leagueActive{"LeagueActive"};
    Contest<LeagueData> contest{
        CACHED_STARS, OutboxKind::LeagueStars, "LeagueEnding", "LeagueEndingId",
        EventWindow("LeagueEndTime", std::chrono::days(7),
                    {"LeagueActive", "CurrentLeagueStage", CACHED_STARS, "LeagueCacheStarsSent"})};
};

}  // namespace brisklane
