#include "social/league/LeagueManager.h"

#include "backend/clients/QuvoLeagueManager.h"
#include "engine/data/Preferences.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/league/LeagueConfig.h"
#include "social/league/LeagueLevels.h"

namespace brisklane {

namespace {

// Reduces the backend's seeds, which are larger than those that `GetLevelData` expects.
constexpr std::int64_t seeds = 20'000'000;

Task<bool> Send(int stars) { return LeagueClient().PostScore({.stars = stars, .scoredAt = ScoredAt()}); }

}  // namespace

int LeagueManager::LevelOfStage(int stage) const {
    const std::optional<LeagueData>& league = contest.current ? contest.current : contest.old;
    if (!league || league->LevelData.empty() || stage < 1) return stage;
    return league->LevelData[static_cast<std::size_t>(stage - 1) % league->LevelData.size()];
}

// --- data from the backend

Task<> LeagueManager::GetLeagueDetails() {
    std::optional<LeagueData> saved = LeagueData::LoadLeagueData();
    if (saved && !IsOver(saved->EndTime)) {
        contest.old.reset();
        contest.current = std::move(saved);
    } else {
        contest.current.reset();
        if (auto endingContest = contest.Ending())
            contest.old = std::move(endingContest);
        else if (saved && IsLeagueActive())
            contest.old = std::move(saved);
    }
    // Ask the backend, too: it knows the player's league even if the clock is wrong or the league was ended on another
    // device. If it doesn't reply, the player continues with the league that is saved on this device.
    const std::optional<LeagueResponse> reply = AWAIT(LeagueClient().GetLeagueDetails());
    if (!reply || !Apply(*reply)) co_return;
    const std::optional<LeagueData> standings = AWAIT(GetLeagueScore());
    if (standings) Join();
}

bool LeagueManager::Apply(const LeagueResponse& reply) {
    const LeagueConfig& config = *leagueConfig;
    LeagueData league{.championsLeagueId = reply.id,
                      .PoolSize = config.PoolSize,
                      .Rewards = contest.Prizes(reply, LeagueData::LoadLeagueData(), config.Rewards)};
    if (!contest.Apply(reply, std::move(league), [this] { ClearLeagueData(); })) return false;
    if (contest.current) {
        contest.current->LevelData = GetLevelData(config, static_cast<std::int32_t>(reply.seed % seeds));
        LeagueData::SaveLeagueData(*contest.current);
    }
    return true;
}

void LeagueManager::Join() {
    if (IsLeagueActive()) return;
    const SaveTransaction now;
    leagueActive = 1;
}

Task<std::optional<LeagueData>> LeagueManager::GetLeagueScore() {
    if (!Account().IsInternetReachable()) co_return std::nullopt;
    const bool wasSignedIn = Account().IsAuthenticated();
    // Post the stars won offline first, so that the standings include them. Don't post for players who haven't entered,
    // because a post would enter them.
    if (IsLeagueActive()) AWAIT(PostScore(0));
    std::optional<std::vector<LeagueMemberData>> members = AWAIT(LeagueClient().GetLeagueScore());
    std::optional<LeagueData>& league = contest.current ? contest.current : contest.old;
    if (!members || !league) co_return std::nullopt;
    contest.SetStandings(*league, std::move(*members));
    // After a start without a connection, only this request has signed the player in. Request the standings again,
    // because the stars won offline couldn't be posted before.
    if (wasSignedIn || contest.unposted.Count() == 0) co_return league;
    co_return AWAIT(GetLeagueScore());
}

// --- actions of the player

Task<bool> LeagueManager::PostScore(int starsCollected, bool dontPostZero) {
    if (!contest.current) co_return false;
    contest.unposted.Add(starsCollected);
    if (!Account().IsAuthenticated() || !Account().IsInternetReachable()) co_return false;
    const bool accepted = AWAIT(contest.unposted.Post(Send, !dontPostZero));
    if (accepted) Join();
    co_return accepted;
}

Task<> LeagueManager::EndLeague(std::function<void(bool)> callback) {
    return contest.End([](const std::string& id) { return LeagueClient().EndLeague(id); },
                       [this, callback = std::move(callback)](bool ended) {
                           if (ended) leagueActive = 0;
                           callback(ended);
                       });
}

void LeagueManager::ClearLeagueData() {
    contest.unposted.Clear();
    ClearLocalData();
    if (const auto profile = CustomDataManager::Instance()) {
        profile->DeleteKey("LeagueActive");
        Player().CurrentLeagueStage = 1;
    }
}

void LeagueManager::ClearLocalData() {
    contest.ClearLocalData();
    LeagueData::ClearLocalLeagueData();
    Preferences::Save();
}

}  // namespace brisklane
