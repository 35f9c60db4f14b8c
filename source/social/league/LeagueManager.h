#pragma once

#include <functional>
#include <optional>

#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "social/league/LeagueData.h"
#include "social/tournament/Contest.h"

namespace brisklane {

struct LeagueResponse;

// The league for players who have completed all levels. It lasts a week and has its own stages, the same for all
// players. Main thread.
class LeagueManager : public engine::Singleton<LeagueManager> {
public:
    static constexpr const char* CACHED_STARS = "LeagueCacheStars";

    const std::optional<LeagueData>& CurrentLeague() const { return contest.current; }
    // The finished league, until the player has ended it.
    const std::optional<LeagueData>& OldLeague() const { return contest.old; }
    int CachedStars() const { return contest.unposted.Count(); }
    // True if the player has entered the league or is waiting for its reward.
    bool IsLeagueActive() const { return leagueActive != 0; }
    // `stage` counts from 1. After the last stage, the levels start over. Returns `stage` if there is no league.
    int LevelOfStage(int stage) const;

    // Reloads both leagues.
    engine::Task<> GetLeagueDetails();
    // Loads the standings of the current league, or of the old one if there is no current one. Returns that league, or
    // std::nullopt after a failure.
    engine::Task<std::optional<LeagueData>> GetLeagueScore();
    // Returns true if the backend has accepted the post. This enters the player into the league, even without stars.
    engine::Task<bool> PostScore(int starsCollected, bool dontPostZero = true);
    // Ends the finished league. Grant its reward in `callback`: the player then gets it exactly once, even if the game
    // is killed at any point. Until then, the league and its reward come back at each start.
    engine::Task<> EndLeague(std::function<void(bool ended)> callback);
    // Forgets both leagues and the player's progress in them. Also needed when the player changes accounts.
    void ClearLeagueData();
    // Forgets both leagues when the profile is replaced, so that they are loaded again.
    void ClearLocalData();

private:
    // Stores the league as the current or the old one. Returns false while the reward of another league is still
    // unclaimed.
    bool Apply(const LeagueResponse& reply);
    void Join();

    Saved<int> leagueActive{"LeagueActive"};
    Contest<LeagueData> contest{
        CACHED_STARS, OutboxKind::LeagueStars, "LeagueEnding", "LeagueEndingId",
        EventWindow("LeagueEndTime", std::chrono::days(7),
                    {"LeagueActive", "CurrentLeagueStage", CACHED_STARS, "LeagueCacheStarsSent"})};
};

inline LeagueManager& TheLeague() { return LeagueManager::Instance(); }

}  // namespace brisklane
