#include "social/tournament/StarsTournamentManager.h"

#include "backend/clients/QuvoStarsTournementManager.h"
#include "engine/data/Preferences.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/LeagueConfig.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/tournament/ContestTimes.h"
#include "social/tournament/KeptRecord.h"

namespace brisklane {

using namespace engine;

namespace {

BackendServiceManager& Backend() { return BackendServiceManager::Instance(); }
QuvoStarsTournementManager& Client() { return QuvoStarsTournementManager::Instance(); }

void Send(int stars, std::function<void(bool)> answered) {
    const UserData& player = LocalDataManager::Instance().UserData;
    Client().PostScore(
        {.level = player.CurrentMatchThreeLevel, .stars = stars, .name = player.PlayerName, .scoredAt = ScoredAt()},
        std::move(answered));
}

}  // namespace

void StarsTournamentManager::PostScore(int starsCollected) {
    if (!current) return;
    unposted.Add(starsCollected);
    if (Backend().IsAuthenticated() && Backend().IsInternetReachable()) unposted.Post(Send, [](bool) {});
}

void StarsTournamentManager::GetTournamentDetails(std::function<void()> callback) {
    if (!Backend().IsInternetReachable()) {
        TakeSaved();
        return callback();
    }
    const bool lacksStars = CachedStars() > 0;  // that are still to be posted, or on their way
    Client().GetTournamentDetails(
        [this, lacksStars, callback = std::move(callback)](std::optional<StarsTournamentResponse> answer) {
            if (answer) Take(std::move(*answer));
            if (!answer || !current || !lacksStars || !Backend().IsAuthenticated()) return callback();
            unposted.Post(Send,
                          [this, callback](bool) { CachedStars() == 0 ? GetTournamentDetails(callback) : callback(); });
        });
}

void StarsTournamentManager::TakeSaved() {
    current = StarTournamentData::GenerateFromSave();
    if (current && IsOver(current->EndTime)) old = std::exchange(current, std::nullopt);
    if (auto due = Ending()) old = std::move(due);
}

std::optional<StarTournamentData> StarsTournamentManager::Ending() const {
    return ReadKept<StarTournamentData>("StarTournamentEnding", ending);
}

void StarsTournamentManager::Take(StarsTournamentResponse answer) {
    if (auto due = Ending()) {
        // The backend goes on to the next one when the player is done with the last.
        if (answer.start.at > due->StartTime.at) {
            current.reset();
            old = std::move(due);
            return;
        }
        ending = std::string();  // the backend never heard of it
    }
    StarTournamentData tournament{.TournamentId = answer.start.ToText(),
                                  .StartTime = answer.start,
                                  .EndTime = Settled(answer.end),
                                  .Rewards = LoadedGameConfigurations::Instance().starTournamentConfig->Rewards};
    if (!answer.scores.empty()) {
        tournament.GroupData = TournamentGroupData{RankPlayers(std::move(answer.scores))};
        tournament.Rank = RankOf(Backend().UserId(), tournament.GroupData->Players);
    }
    if (IsOver(answer.end)) {
        // The same one ran when it was last read.
        current.reset();
        old = std::move(tournament);
        return;
    }
    old.reset();  // ended on another device
    // What could not be posted in time was won for the last one.
    const auto last = StarTournamentData::GenerateFromSave();
    if (last && last->StartTime.at < tournament.StartTime.at) unposted.Clear();
    StarTournamentData::SaveLocalCurrentTournament(tournament);
    current = std::move(tournament);
}

void StarsTournamentManager::EndTournament(std::function<void(bool)> callback) {
    if (old) {
        const SavedTogether now;
        ending = ToJson(*old);
    }
    Client().EndTournament([this, callback = std::move(callback)](bool ended) {
        const SavedTogether once;
        if (ended) ending = std::string();
        callback(ended);
    });
}

void StarsTournamentManager::ClearTorunamentData() {
    unposted.Clear();
    Forget();
}

void StarsTournamentManager::Forget() {
    current.reset();
    old.reset();
    StarTournamentData::ClearLocalCurrentTournament();
    Preferences::Save();
}

}  // namespace brisklane
