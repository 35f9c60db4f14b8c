/*
 * Holds the running and the finished tournament and routes stars to the right one. `PostScore`
 * adds stars to the unposted ones while a tournament accepts them, and otherwise to the early
 * ones. `GetTournamentDetails` asks the backend, or reads the saved tournament when offline. After
 * a reply, `Apply` moves matching early stars to the unposted ones, which are then sent.
 */
#include "social/tournament/StarsTournamentManager.h"

#include "backend/clients/QuvoStarsTournementManager.h"
#include "engine/core/WrongClock.h"
#include "engine/data/Preferences.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/tournament/StarTournamentDataConfig.h"

namespace brisklane {

namespace {

bool IsOpen() {
    const auto& config = starTournamentConfig;
    return config && Player().CurrentMatchThreeLevel >= config->UnlockLevel;
}

Task<bool> Send(int stars) {
    const UserData& player = Player();
    return TournamentClient().PostScore(
        {.level = player.CurrentMatchThreeLevel, .stars = stars, .name = player.PlayerName, .scoredAt = ScoredAt()});
}

}  // namespace

void StarsTournamentManager::PostScore(int starsCollected) {
    if (!contest.current || !AcceptsStars(contest.current->EndTime)) {
        // Below the unlock level, the stars are dropped, because the player can't take part yet.
        if (IsOpen()) earlyStars.Add(starsCollected);
        return;
    }
    contest.unposted.Add(starsCollected);
    // Otherwise the stars stay counted, and a later `GetTournamentDetails` posts them.
    if (Account().IsAuthenticated() && Account().IsInternetReachable()) contest.unposted.Post(Send);
}

Task<> StarsTournamentManager::GetTournamentDetails() {
    if (!Account().IsInternetReachable()) co_return LoadSaved();
    const bool lacksStars = CachedStars() > 0;  // the reply may not include these
    std::optional<StarsTournamentResponse> response = AWAIT(TournamentClient().GetTournamentDetails());
    // Without a reply, both tournaments stay as they were.
    if (!response) co_return;
    Apply(std::move(*response));
    // Both checks are needed. Three stars that were waiting at first may have been posted during
    // the request, so the count is 0 but the standings may lack them. `Apply` may also have just
    // added early stars.
    if (!contest.current || !(lacksStars || CachedStars() > 0) || !Account().IsAuthenticated()) co_return;
    AWAIT(contest.unposted.Post(Send));
    // Loads the standings again, now with the stars. While a post has no reply, the count stays
    // above 0, which keeps this from repeating endlessly.
    if (CachedStars() == 0) AWAIT(GetTournamentDetails());
}

void StarsTournamentManager::LoadSaved() {
    // What this device has saved is never a final result.
    isResultKnown = false;
    contest.current = StarTournamentData::GenerateFromSave();
    // Ignore a tournament that is more than a week ahead, because it was saved while the clock was wrong. Keep this
    // week's tournament, even if the clock is slightly slow now.
    if (contest.current && IsInFuture(contest.current->EndTime.at - std::chrono::days(14))) contest.current.reset();
    if (contest.current && IsOver(contest.current->EndTime)) contest.old = std::exchange(contest.current, std::nullopt);
    if (auto endingContest = contest.Ending()) contest.old = std::move(endingContest);
}

void StarsTournamentManager::Apply(StarsTournamentResponse response) {
    StarTournamentData tournament{
        .TournamentId = response.start.ToText(),
        .Rewards = contest.Prizes(response, StarTournamentData::GenerateFromSave(), starTournamentConfig->Rewards)};
    // Without scores, `GroupData` stays unset, which means that the player hasn't entered.
    if (!response.scores.empty()) contest.SetStandings(tournament, std::move(response.scores));
    contest.Apply(response, std::move(tournament), [this] { ClearTorunamentData(); });
    isResultKnown = true;
    // `TakeFor` empties the store, so it must not run before a running tournament is known. Of 2
    // stars won before its start and 3 after, it adds 3.
    if (!contest.current) return;
    contest.unposted.Add(earlyStars.TakeFor(ToDevice(response.start).at));
    StarTournamentData::SaveLocalCurrentTournament(*contest.current);
}

Task<> StarsTournamentManager::EndTournament(std::function<void(bool)> callback) {
    return contest.End([](const std::string& id) { return TournamentClient().EndTournament(id); }, std::move(callback));
}

void StarsTournamentManager::LevelStarted() {
    // A prize must stay claimable, so only a final result without one is ended here.
    if (!HasResult() || contest.old->HasPrize()) return;
    EndTournament([this](bool ended) {
        if (ended && contest.old) ClearTorunamentData();  // not if the next one has been loaded meanwhile
    });
}

// Leaves `earlyStars` alone, since these may count for the next tournament.
void StarsTournamentManager::ClearTorunamentData() {
    contest.unposted.Clear();
    ClearLocalData();
}

void StarsTournamentManager::ClearLocalData() {
    contest.ClearLocalData();
    StarTournamentData::ClearLocalCurrentTournament();
    Preferences::Save();
}

}  // namespace brisklane
