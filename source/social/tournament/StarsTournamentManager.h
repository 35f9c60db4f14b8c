#pragma once

#include <functional>
#include <optional>

#include "engine/core/Singleton.h"
#include "social/tournament/Contest.h"
#include "social/tournament/EarlyStars.h"
#include "social/tournament/StarTournamentData.h"

namespace brisklane {

struct StarsTournamentResponse;

// The star tournament, in which every star counts that the player wins during a week. Main thread.
class StarsTournamentManager : public engine::Singleton<StarsTournamentManager> {
public:
    static constexpr const char* CACHED_STARS = "StarTournamentCacheStars";

    // The running tournament. The player takes part once `GroupData` is set.
    const std::optional<StarTournamentData>& CurrentTournament() const { return contest.current; }
    // The finished tournament, until the player has ended it.
    const std::optional<StarTournamentData>& OldTournamentData() const { return contest.old; }
    // True if the player's rank in the finished tournament is final. False if it was only saved on this device.
    bool HasResult() const { return contest.old && isResultKnown; }
    int CachedStars() const { return contest.unposted.Count(); }

    // Adds stars from any level to the running tournament, even if that isn't known yet. The first post enters the
    // player into the tournament.
    void PostScore(int starsCollected);
    // Reloads both tournaments.
    engine::Task<> GetTournamentDetails();
    // Ends the finished tournament. Grant its reward in `callback`: the player then gets it exactly once, even if the
    // game is killed at any point. Until then, the tournament and its reward come back at each start.
    engine::Task<> EndTournament(std::function<void(bool ended)> callback);
    // Ends the finished tournament if it has no prize for the player, so that the next one begins.
    void LevelStarted();
    // Forgets both tournaments and the stars won in them. Also needed when the player changes accounts.
    void ClearTorunamentData();
    // Forgets both tournaments when the profile is replaced, so that they are loaded again.
    void ClearLocalData();

private:
    void LoadSaved();
    void Apply(StarsTournamentResponse response);

    EarlyStars earlyStars{"StarTournamentStarsAhead"};
    bool isResultKnown = false;
    Contest<StarTournamentData> contest{
        CACHED_STARS, OutboxKind::TournamentStars, "StarTournamentEnding", "StarTournamentEndingId",
        EventWindow("StarTournamentEndTime", std::chrono::days(7), {CACHED_STARS, "StarTournamentCacheStarsSent"})};
};

inline StarsTournamentManager& Tournament() { return StarsTournamentManager::Instance(); }

}  // namespace brisklane
