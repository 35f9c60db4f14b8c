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

void Send(int stars, LeagueManager::Done answered) {
    LeagueClient().PostScore({.stars = stars, .scoredAt = ScoredAt()}, std::move(answered));
}

}  // namespace

int LeagueManager::LevelOfStage(int stage) const {
    const std::optional<LeagueData>& league = contest.current ? contest.current : contest.old;
    if (!league || league->LevelData.empty() || stage < 1) return stage;
    return league->LevelData[static_cast<std::size_t>(stage - 1) % league->LevelData.size()];
}

// --- data from the backend

void LeagueManager::GetLeagueDetails(std::function<void()> callback) {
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
    LeagueClient().GetLeagueDetails([this, callback = std::move(callback)](const std::optional<LeagueResponse>& reply) {
        if (!reply || !Apply(*reply)) return callback();
        FetchStandings(callback);
    });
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

void LeagueManager::FetchStandings(std::function<void()> callback) {
    GetLeagueScore([this, callback = std::move(callback)](bool arrived) {
        if (arrived) Join();
        callback();
    });
}

void LeagueManager::Join() {
    if (IsLeagueActive()) return;
    const SaveTransaction now;
    leagueActive = 1;
}

void LeagueManager::GetLeagueScore(Done callback) {
    if (!Account().IsInternetReachable()) return callback(false);
    auto request = [this, callback = std::move(callback), wasSignedIn = Account().IsAuthenticated()](bool) {
        LeagueClient().GetLeagueScore(
            [this, callback, wasSignedIn](std::optional<std::vector<LeagueMemberData>> reply) {
                std::optional<LeagueData>& league = contest.current ? contest.current : contest.old;
                if (!reply || !league) return callback(false);
                contest.SetStandings(*league, std::move(*reply));
                // After a start without a connection, only this request has signed the player in. Request the standings
                // again, because the stars won offline couldn't be posted before.
                if (!wasSignedIn && contest.unposted.Count() > 0) return GetLeagueScore(callback);
                callback(true);
            });
    };
    // Post the stars won offline first, so that the standings include them. Don't post for players who haven't entered,
    // because a post would enter them.
    if (IsLeagueActive())
        PostScore(0, std::move(request));
    else
        request(false);
}

// --- actions of the player

void LeagueManager::PostScore(int starsCollected, Done callback, bool dontPostZero) {
    const auto finish = [this, callback = std::move(callback)](bool accepted) {
        if (accepted) Join();
        if (callback) callback(accepted);
    };
    if (!contest.current) return finish(false);
    contest.unposted.Add(starsCollected);
    if (!Account().IsAuthenticated() || !Account().IsInternetReachable()) return finish(false);
    contest.unposted.Post(Send, finish, !dontPostZero);
}

void LeagueManager::EndLeague(Done callback) {
    contest.End([](Done ended, const std::string& id) { LeagueClient().EndLeague(std::move(ended), id); },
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
