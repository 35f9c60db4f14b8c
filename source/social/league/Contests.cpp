/*
 * Three small adapters forward calls made through the game's interfaces to the tournament and
 * league managers, and each registers itself when it is constructed. The component creates them
 * together at initialization and owns them until it is destroyed. They hold no data of their own,
 * so each answer reflects what the managers know at that moment.
 */
#include "social/league/Contests.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "social/league/LeagueManager.h"
#include "social/league/LeaguePopups.h"
#include "social/tournament/StarsTournamentManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(Contests);

namespace {

class StarTournamentService : public StarTournament {
public:
    StarTournamentService() { Register(); }
    std::optional<std::string> Id() override {
        const auto& current = Tournament().CurrentTournament();
        return current ? std::optional(current->TournamentId) : std::nullopt;
    }
    void LevelStarted() override { Tournament().LevelStarted(); }
    void PostScore(int stars) override { Tournament().PostScore(stars); }
};

class LeagueService : public League {
public:
    LeagueService() { Register(); }
    bool IsActive() override { return TheLeague().IsLeagueActive(); }
    int LevelOfStage(int stage) override { return TheLeague().LevelOfStage(stage); }
    void PostScore(int stars) override { TheLeague().PostScore(stars); }
};

class LeagueSeasonsService : public LeagueSeasons {
public:
    LeagueSeasonsService() { Register(); }
    std::optional<Season> Current() override { return SeasonOf(TheLeague().CurrentLeague()); }
    std::optional<Season> Finished() override { return SeasonOf(TheLeague().OldLeague()); }
    Task<> GetLeagueDetails() override { return TheLeague().GetLeagueDetails(); }
    void OpenTable() override { LeaguePopup::Open(); }
    void OpenIntro(std::function<void()> entered) override { LeagueIntroPopup::Open(std::move(entered)); }

private:
    static std::optional<Season> SeasonOf(const std::optional<LeagueData>& league) {
        if (!league) return {};
        // The last field tells whether the rank is within the list of rewards: with 3 rewards,
        // rank 3 is and rank 4 isn't. Only the start goes through ToDevice; the end is passed on
        // as stored, as the popups use it too.
        return Season{ToDevice(league->StartTime).at, league->EndTime.at, league->Rank,
                      league->Rank <= std::ssize(league->Rewards)};
    }
};

}  // namespace

// Defined here so that the header needn't know the adapters. That is why the constructor and
// destructor below are in this file, too: the unique_ptr can delete Services only where the type
// is complete.
struct Contests::Services {
    StarTournamentService tournament;
    LeagueService league;
    LeagueSeasonsService seasons;
};

Contests::Contests() = default;
Contests::~Contests() = default;

void Contests::Initialize() {
    services = std::make_unique<Services>();
    const auto cloud = CloudProfileDataManager::Instance();
    if (!cloud) return;
    // Keep what is in the profile: the player may continue with it in another account.
    for (Event<>* event : {&cloud->LocalProgressDiscarded, &cloud->ProfileReplaced})
        event->Add(WeakRef<WeakRefTarget>(this), [] {
            // Don't use ClearLeagueData here: it would also delete LeagueActive and reset the
            // player's stage.
            Tournament().ClearLocalData();
            TheLeague().ClearLocalData();
        });
}

void Contests::AppPaused(bool paused) {
    if (paused) return;
    // Adding zero leaves the number of waiting stars as it is. The league goes on to post only if
    // it has a current contest and the account is signed in and online. Nothing waits for the
    // results.
    Tournament().PostScore(0);
    TheLeague().PostScore(0);
}

}  // namespace brisklane
