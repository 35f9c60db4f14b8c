/*
 * Tests the managers of the league and the star tournament without their popups, against a real
 * game server that keeps its state while the game is killed and restarted. The tests read a
 * contest, post stars, move the clock past its end, read again to get the finished contest, and
 * end it, which makes room for the next one. Stars that aren't posted yet, the prize and the
 * league's stage have to survive refused or lost requests, kills, other devices and wrong clocks,
 * and none of them may count twice. The later tests repeat this with clocks that differ from the
 * server's and with random trips through time.
 */
#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/clients/QuvoLeagueManager.h"
#include "backend/clients/QuvoStarsTournementManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "server/framework/Time.h"
#include "social/league/LeagueConfig.h"
#include "social/league/LeagueManager.h"
#include "social/teams/TeamManager.h"
#include "social/tournament/StarTournamentDataConfig.h"
#include "social/tournament/StarsTournamentManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WrongClocks.h"

using namespace brisklane;

namespace {

using namespace std::chrono_literals;

// A contest lasts one week, so moving the clock by this much leads out of the current contest and
// to the same point of the next.
constexpr auto aWeek = std::chrono::hours(24 * 7);

// Uses the real game server, on Sunday, 1 March. The league ends on Monday, the tournament on Thursday.
class ContestsTest : public kit::PlayerTest {
protected:
    ContestsTest() {
        AccountLinks().AuthServiceInitialise();
        Finish(AccountLinks().LoadUserIdentity({}));
        player.CurrentMatchThreeLevel = 81;
    }
    // The offline state belongs to the device and not to the test, so it would otherwise remain
    // for the next test.
    ~ContestsTest() override { Device::SetOffline(false); }

    void ReadTournament() { Finish(Tournament().GetTournamentDetails()); }
    void ReadLeague() { Finish(TheLeague().GetLeagueDetails()); }
    void EnterLeague() {
        ReadLeague();
        // Posting zero stars is enough to enter: the league becomes active, and the score stays at
        // 0.
        EXPECT_TRUE(Finish(TheLeague().PostScore(0, false)));
    }
    // Ends the tournament like its popup. Returns false if the game server refuses.
    bool EndTournament() {
        const bool ended = CallAndWait([](auto callback) { Tournament().EndTournament(callback); });
        // The request alone doesn't remove the finished tournament. It is cleared only after the
        // server has agreed, so a refused end leaves it there for another attempt.
        if (ended) Tournament().ClearTorunamentData();
        return ended;
    }
    bool EndLeague() {
        const bool ended = CallAndWait([](auto callback) { TheLeague().EndLeague(callback); });
        if (ended) TheLeague().ClearLeagueData();
        return ended;
    }
    // Waits until all stars have been posted.
    void WaitUntilPosted(const std::function<int()>& unposted) {
        Await([&unposted] { return unposted() == 0; }, 0.001);
        // Reports how many stars are left if the wait gave up.
        EXPECT_EQ(unposted(), 0);
    }
    // The player comes first in this week's tournament, and returns after it has ended.
    void WinTournament() {
        ReadTournament();
        Tournament().PostScore(900);
        // The stars have to arrive before the clock moves. Stars that are still unposted when the
        // tournament ends are dropped, and the player wouldn't come first.
        WaitUntilPosted([] { return Tournament().CachedStars(); });
        Clock::MoveWallClock(aWeek);
        ReadTournament();
    }
    // Returns -1 if the player doesn't take part.
    static int OwnStars(const auto& contest) {
        // A contest has no group until the player has entered it, so -1 differs from 0, the score
        // of a player who has entered without winning stars.
        return contest && contest->GroupData ? OwnStars(contest->GroupData->Players) : -1;
    }
    static int OwnStars(const std::vector<PlayerEntryData>& players) {
        const auto own = std::ranges::find(players, Session().userID, &PlayerEntryData::PlayerId);
        return own == players.end() ? -1 : own->StarCount;
    }
    // Moves the clock to the second in which the game server starts the next contest.
    static void SkipToTournamentEnd() {
        // This is five seconds before the saved EndTime. If the tournament ends at 00:00:00 and it
        // is 23:00:00, the clock moves by 59:55 minutes to 23:59:55.
        Clock::MoveWallClock(Tournament().CurrentTournament()->EndTime.at - Clock::UtcNow() - std::chrono::seconds(5));
    }
    // Simulates that the game is killed and starts again with the saved data.
    void KillAndRestart() {
        Restart(true);
        // The managers must go as well, or they would carry their state over the restart. The next
        // call to Tournament() or TheLeague() starts from what was saved, while the game server
        // goes on unchanged.
        StarsTournamentManager::Reset();
        LeagueManager::Reset();
    }

    kit::RealBackend services;
};

}  // namespace

TEST_F(ContestsTest, OfflineStarsCountOnceAfterReconnecting) {
    const auto unposted = [] { return Tournament().CachedStars(); };
    ReadTournament();
    // Reading a tournament doesn't enter the player; the first post does.
    EXPECT_FALSE(Tournament().CurrentTournament()->GroupData);

    Device::SetOffline(true);
    Preferences::SetInt(StarsTournamentManager::CACHED_STARS, 3);  // as saved by an older version
    Preferences::Save();
    Tournament().PostScore(1);
    KillAndRestart();
    ReadTournament();
    EXPECT_TRUE(Tournament().CurrentTournament()) << "saved on this device";
    // The 3 stars found in the preferences and the 1 won offline are added up, and the restart
    // loses neither.
    EXPECT_EQ(unposted(), 4);

    Device::SetOffline(false);
    services.SetBehaviour("500", "/v1.0/startournament/score");
    Tournament().PostScore(2);
    Run(1);
    // The refused request must not lose its stars: 4 + 2 = 6 are still waiting.
    EXPECT_EQ(unposted(), 6);
    services.SetBehaviour("up");
    // The second request starts before the first one gets a reply.
    Tournament().PostScore(0);
    Tournament().PostScore(5);
    ReadTournament();
    EXPECT_EQ(unposted(), 0);
    // The 6 waiting stars and the 5 new ones make 11. If both overlapping requests had delivered
    // the 6, the sum would be 17.
    EXPECT_EQ(OwnStars(Tournament().CurrentTournament()->GroupData->Players), 11);
    EXPECT_GT(Tournament().CurrentTournament()->Rank, 0);
}

TEST_F(ContestsTest, StarsCountForTheTournamentInWhichTheyWereWon) {
    const auto ownStars = [this] {
        ReadTournament();
        const auto& current = Tournament().CurrentTournament();
        return current && current->GroupData ? OwnStars(current->GroupData->Players) : -1;
    };
    services.SetBehaviour("500", "/v1.0/startournament");
    ReadTournament();
    Tournament().PostScore(1);
    services.SetBehaviour("up");
    EXPECT_EQ(ownStars(), 1) << "won while the tournament was unknown";

    SkipToTournamentEnd();
    // The server already counts these stars for the next tournament, although EndTime is still
    // some seconds away. The 1 star from before stays with the old one.
    Tournament().PostScore(2);
    ReadTournament();
    ASSERT_TRUE(Tournament().OldTournamentData());
    Tournament().PostScore(4);
    EXPECT_TRUE(EndTournament());
    // Won after the old tournament was ended, but before the next one was read. Together with the
    // 2 and the 4 from above this makes 14.
    Tournament().PostScore(8);
    KillAndRestart();
    EXPECT_EQ(ownStars(), 14) << "includes all stars won since the last tournament";
    // Reading again must not post the same stars again.
    EXPECT_EQ(ownStars(), 14);

    Device::SetOffline(true);
    Clock::MoveWallClock(aWeek);
    ReadTournament();
    // The game is offline and knows no tournament for this week, so it can't tell the server where
    // these stars belong. They must be dropped a week later and not be credited to the tournament
    // that runs then.
    Tournament().PostScore(16);
    Clock::MoveWallClock(aWeek);
    Device::SetOffline(false);
    ReadTournament();
    // The tournament with the 14 stars can still be ended, although another one has come and gone
    // since.
    EXPECT_TRUE(EndTournament());
    EXPECT_EQ(ownStars(), -1) << "won in a tournament that the game never heard of";
}

TEST_F(ContestsTest, UnpostedStarsDoNotCountForTheNextTournament) {
    ReadTournament();
    Device::SetOffline(true);
    Tournament().PostScore(3);
    Clock::MoveWallClock(aWeek);
    Device::SetOffline(false);
    ReadTournament();
    EXPECT_EQ(Tournament().CachedStars(), 0);
    // Gives a post that was wrongly kept the time to arrive. It would enter the player, and the
    // group would exist below.
    Run(1);
    ReadTournament();
    EXPECT_FALSE(Tournament().CurrentTournament()->GroupData);
}

TEST_F(ContestsTest, UnansweredEntryDoesNotCountForTheNextLeague) {
    ReadLeague();
    services.SetBehaviour("500", "/v1.0/champleague/scores");
    TheLeague().PostScore(0, false);
    KillAndRestart();
    Clock::MoveWallClock(aWeek);
    ReadLeague();
    services.SetBehaviour("up");
    // If the entry were still waiting in the outbox, it would reach the server now, in the
    // following week, and make the new league active.
    Finish(Outbox::Instance().SendAll());
    ReadLeague();
    EXPECT_FALSE(TheLeague().IsLeagueActive());
}

TEST_F(ContestsTest, TournamentPaysOnceEvenIfTheGameIsKilled) {
    WinTournament();
    EXPECT_FALSE(Tournament().CurrentTournament());
    ASSERT_TRUE(Tournament().OldTournamentData());
    EXPECT_EQ(Tournament().OldTournamentData()->Rank, 1);

    // If the game server refuses, the player can claim the prize again, for the rank at that time.
    for (const char* answer : {"500", "200"}) {
        services.SetBehaviour(answer, "/v1.0/startournament/end");
        // Even a plain 200 doesn't count as an end here, so the status alone can't make the game
        // pay.
        EXPECT_FALSE(CallAndWait([](auto callback) { Tournament().EndTournament(callback); })) << answer;
    }
    services.SetBehaviour("up");
    KillAndRestart();
    ReadTournament();
    EXPECT_EQ(Tournament().OldTournamentData()->Rank, 1);
    // A refused attempt leaves no ending behind. Otherwise the old rank would remain saved, and
    // the rank at the time of the next claim would be ignored.
    EXPECT_EQ(Store().GetString("StarTournamentEnding", ""), "");

    // The game server accepts the request, but the game is killed before it pays.
    std::string beforeKill;
    EXPECT_TRUE(CallAndWait([&](auto callback) {
        Tournament().EndTournament(callback);
        // Read right after the call, while the reply is still outstanding. The ending has to be
        // saved by then, because the server may accept the request at any moment after that.
        beforeKill = Store().GetString("StarTournamentEnding", "");
    }));
    Tournament().ClearTorunamentData();
    // Puts the saved data back to the moment between the server's consent and the payment.
    Store().SetString("StarTournamentEnding", beforeKill);
    Store().Save();
    KillAndRestart();
    ReadTournament();
    ASSERT_TRUE(Tournament().OldTournamentData());
    EXPECT_EQ(Tournament().OldTournamentData()->Rank, 1);
    EXPECT_FALSE(Tournament().CurrentTournament()) << "a post would enter the player into the next tournament";

    // The server has already ended this tournament once. It must agree again, or the prize would
    // be lost with the killed game.
    EXPECT_TRUE(EndTournament());
    KillAndRestart();
    ReadTournament();
    EXPECT_FALSE(Tournament().OldTournamentData());
    EXPECT_TRUE(Tournament().CurrentTournament());
}

TEST_F(ContestsTest, PrizesOfAFinishedContestSurviveAChangedDocument) {
    ReadTournament();
    Tournament().PostScore(900);
    WaitUntilPosted([] { return Tournament().CachedStars(); });
    EnterLeague();
    Clock::MoveWallClock(aWeek);
    KillAndRestart();
    // The tables are emptied after both contests have ended and before their results are read. So
    // the prizes have to come from the contests themselves and not from the current configuration.
    kit::Edit(starTournamentConfig).Rewards.clear();
    kit::Edit(leagueConfig).Rewards.clear();
    ReadTournament();
    ReadLeague();
    ASSERT_TRUE(Tournament().OldTournamentData());
    ASSERT_TRUE(TheLeague().OldLeague());
    EXPECT_FALSE(Tournament().OldTournamentData()->Rewards.empty());
    EXPECT_FALSE(TheLeague().OldLeague()->Rewards.empty());
}

TEST_F(ContestsTest, RewardSurvivesALostReplyWhileAnotherDeviceContinues) {
    WinTournament();
    // The server does its work, but the game doesn't learn of it and has to treat the end as
    // failed.
    services.SetBehaviour("lost", "/v1.0/startournament/end");
    EXPECT_FALSE(CallAndWait([](auto callback) { Tournament().EndTournament(callback); }));
    services.SetBehaviour("up");
    KillAndRestart();
    // Goes straight to the server's interface, past this device's manager, which therefore knows
    // nothing of the new entry.
    EXPECT_TRUE(Finish(TournamentClient().PostScore({.stars = 3, .scoredAt = ScoredAt()})))
        << "the other device enters the next tournament";
    ReadTournament();
    EXPECT_TRUE(EndTournament());
    ReadTournament();
    // Ending the old tournament a second time must leave the entry in the next one alone.
    EXPECT_EQ(OwnStars(Tournament().CurrentTournament()->GroupData->Players), 3);
}

// If this device breaks right after the request, the others must know that the prize is unpaid.
TEST_F(ContestsTest, ContestEndsOnlyAfterTheProfileWasUploaded) {
    SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
    WinTournament();
    services.SetBehaviour("500", "/v1.0/profile");
    // The path for ending the tournament works, and only the upload of the profile fails. That has
    // to be enough to stop the end.
    EXPECT_FALSE(EndTournament());
    services.SetBehaviour("up");
    Store().DeleteKey("StarTournamentEnding");  // the other device never got this change
    ReadTournament();
    // With the saved ending gone, the finished tournament can only come from the server. So the
    // server can't have received the end before the upload succeeded.
    EXPECT_TRUE(Tournament().OldTournamentData());
    EXPECT_TRUE(EndTournament());
}

TEST_F(ContestsTest, LeagueContinuesOfflineAndAfterARestart) {
    ReadLeague();
    EXPECT_FALSE(TheLeague().IsLeagueActive());
    EnterLeague();
    EXPECT_TRUE(TheLeague().IsLeagueActive());
    const std::vector<int> levels = TheLeague().CurrentLeague()->LevelData;
    ASSERT_EQ(levels.size(), 2000u);

    Device::SetOffline(true);
    Preferences::Save();
    KillAndRestart();
    ReadLeague();
    EXPECT_TRUE(TheLeague().IsLeagueActive());
    EXPECT_EQ(TheLeague().LevelOfStage(2), levels[1]);
    // Stages count from 1 and start over after the last level: stage 2 is levels[1], and stage
    // 2001 is again levels[0], since (2001 - 1) % 2000 is 0.
    EXPECT_EQ(TheLeague().LevelOfStage(2001), levels[0]);
    TheLeague().PostScore(3);
    EXPECT_EQ(TheLeague().CachedStars(), 3);
    Session().authIdentityToken = {};  // as after a start without a connection
    Device::SetOffline(false);
    ReadLeague();
    // Reading the league has to sign in again first, as there is no token, and must still deliver
    // the stars won offline.
    EXPECT_EQ(TheLeague().CachedStars(), 0);
    EXPECT_EQ(OwnStars(TheLeague().CurrentLeague()->GroupData->Players), 3);
}

TEST_F(ContestsTest, LeagueKeepsItsStageWithAProfileOfAnOlderVersion) {
    EnterLeague();
    player.CurrentLeagueStage = 9;
    // Without the saved end time, the game can't compare the league with the one its stage belongs
    // to. It has to assume that it is the same one, or the player would fall back from stage 9 to
    // 1.
    Store().DeleteKey("LeagueEndTime");
    Store().Save();
    LeagueData::ClearLocalLeagueData();
    KillAndRestart();
    ReadLeague();
    EXPECT_TRUE(TheLeague().IsLeagueActive());
    EXPECT_EQ(player.CurrentLeagueStage, 9);
}

TEST_F(ContestsTest, LeaguePaysOnceEvenIfTheGameIsKilled) {
    EnterLeague();
    player.CurrentLeagueStage = 9;
    Clock::MoveWallClock(aWeek);
    ReadLeague();
    ASSERT_TRUE(TheLeague().OldLeague());
    EXPECT_TRUE(TheLeague().OldLeague()->GroupData);
    EXPECT_TRUE(TheLeague().IsLeagueActive()) << "active until the reward is paid";

    std::string beforeKill;
    EXPECT_TRUE(CallAndWait([&](auto callback) {
        TheLeague().EndLeague(callback);
        beforeKill = Store().GetString("LeagueEnding", "");
    }));
    Store().SetString("LeagueEnding", beforeKill);
    // The game was killed before it cleared anything, so the league is still marked as active
    // although the server has ended it.
    Store().SetInt("LeagueActive", 1);
    Store().Save();
    KillAndRestart();
    ReadLeague();
    EXPECT_FALSE(TheLeague().CurrentLeague());
    ASSERT_TRUE(TheLeague().OldLeague());
    EXPECT_GT(TheLeague().OldLeague()->Rank, 0);

    EXPECT_TRUE(EndLeague());
    // The stage starts over only when the end is complete. A kill before that must not cost the
    // player the progress without the reward.
    EXPECT_EQ(player.CurrentLeagueStage, 1);
    ReadLeague();
    EXPECT_TRUE(TheLeague().CurrentLeague());
    EXPECT_FALSE(TheLeague().IsLeagueActive());
}

TEST_F(ContestsTest, LeagueEndedOnAnotherDeviceMakesRoomForTheNext) {
    EnterLeague();
    player.CurrentLeagueStage = 9;
    Clock::MoveWallClock(aWeek);
    // The request bypasses this device's manager, as if it came from another device. There is
    // nothing left to claim here, but the stage still has to go back to 1.
    EXPECT_TRUE(Finish(LeagueClient().EndLeague()));
    ReadLeague();
    EXPECT_FALSE(TheLeague().OldLeague());
    EXPECT_TRUE(TheLeague().CurrentLeague());
    EXPECT_FALSE(TheLeague().IsLeagueActive());
    EXPECT_EQ(player.CurrentLeagueStage, 1);
}

TEST_F(ContestsTest, ContestsAreCurrentAfterAFirstStartAYearAhead) {
    const auto ends = [] {
        return std::pair(Tournament().CurrentTournament()->EndTime.at, TheLeague().CurrentLeague()->EndTime.at);
    };
    ReadTournament();
    ReadLeague();
    const auto right = ends();
    Clock::MoveWallClock(std::chrono::days(365));
    // Makes the next read behave like a first start, with nothing saved from the right time.
    Tournament().ClearLocalData();
    TheLeague().ClearLocalData();
    ReadTournament();
    EnterLeague();
    Tournament().PostScore(3);
    WaitUntilPosted([] { return Tournament().CachedStars(); });
    Clock::MoveWallClock(-std::chrono::days(365));
    Device::SetOffline(true);
    ReadTournament();
    ReadLeague();
    EXPECT_FALSE(Tournament().CurrentTournament()) << "the saved tournament hasn't started yet";
    EXPECT_TRUE(TheLeague().CurrentLeague()) << "without a league, there would be nothing to play";
    Device::SetOffline(false);
    ReadTournament();
    ReadLeague();
    EXPECT_EQ(ends(), right);
    Tournament().PostScore(2);
    ReadTournament();
    // The 3 stars posted a year ahead belong to another tournament. Only the 2 posted now may
    // count, not 5.
    EXPECT_EQ(OwnStars(Tournament().CurrentTournament()->GroupData->Players), 2);
}

TEST_F(ContestsTest, ContestsContinueAfterDaysOfAWrongClock) {
    ReadTournament();
    EnterLeague();
    Device::SetOffline(true);
    Tournament().PostScore(3);
    TheLeague().PostScore(2);
    const std::string tournament = Tournament().CurrentTournament()->TournamentId;
    const std::string league = TheLeague().CurrentLeague()->championsLeagueId;
    // The clock goes some weeks ahead, more than nine years ahead, and about 56 years back. The
    // second value of each pair brings it back to the right time.
    for (const int days : {70, 3400, -20500}) {
        for (const int moved : {days, -days}) {
            Clock::MoveWallClock(std::chrono::days(moved));
            ReadTournament();
            ReadLeague();
        }
        ASSERT_TRUE(Tournament().CurrentTournament() && TheLeague().CurrentLeague()) << days;
        EXPECT_EQ(Tournament().CurrentTournament()->TournamentId, tournament) << days;
        EXPECT_EQ(TheLeague().CurrentLeague()->championsLeagueId, league) << days;
        EXPECT_FALSE(TheLeague().OldLeague()) << days;
        // The 3 stars of the tournament and the 2 of the league are still waiting. Reading at the
        // wrong time must neither drop them nor treat their contests as finished.
        EXPECT_EQ(Tournament().CachedStars() + TheLeague().CachedStars(), 5) << days;
    }
}

TEST_F(ContestsTest, LeagueEndedByAWrongClockCanBePlayedAndEndedAgain) {
    EnterLeague();
    player.CurrentLeagueStage = 9;
    const std::string league = TheLeague().CurrentLeague()->championsLeagueId;
    Clock::MoveWallClock(aWeek);
    ReadLeague();
    EXPECT_TRUE(EndLeague());
    EnterLeague();
    // A stage that differs from 9 and 1, so that the checks below can tell which league the
    // progress belongs to.
    player.CurrentLeagueStage = 4;
    const std::string next = TheLeague().CurrentLeague()->championsLeagueId;

    Clock::MoveWallClock(-aWeek);
    ReadLeague();
    EXPECT_EQ(TheLeague().CurrentLeague()->championsLeagueId, league);
    EXPECT_FALSE(TheLeague().IsLeagueActive()) << "the player has ended it";
    // Neither the 9 from before the end nor the 4 from the later league may show up here.
    EXPECT_EQ(player.CurrentLeagueStage, 1);
    EnterLeague();

    // This time the week really passes, and the league ends a second time for the player.
    Clock::SimulateSleep(aWeek);
    ReadLeague();
    ASSERT_TRUE(TheLeague().OldLeague());
    EXPECT_EQ(TheLeague().OldLeague()->championsLeagueId, league);
    EXPECT_TRUE(EndLeague());
    ReadLeague();
    ASSERT_TRUE(TheLeague().CurrentLeague());
    EXPECT_EQ(TheLeague().CurrentLeague()->championsLeagueId, next);
    EXPECT_TRUE(TheLeague().IsLeagueActive());
    EXPECT_EQ(player.CurrentLeagueStage, 4) << "the progress in that league was kept";
}

namespace {

struct DeviceClock {
    std::chrono::hours inFirstWeek, inSecondWeek;  // how far the device's clock is ahead
};
class WrongClockContests : public ContestsTest, public testing::WithParamInterface<DeviceClock> {
protected:
    // The shift applies to the server as a whole and would otherwise remain for the next test.
    ~WrongClockContests() override { server::ShiftClock({}); }

    // Keeps the game server's clock right.
    void SetDevice(std::chrono::hours ahead) {
        // Moves the clock by the difference to the previous setting: from 200 hours ahead to 200
        // hours behind is a move of -400 hours. The server follows the device's clock, so it needs
        // the full opposite shift, not the difference.
        Clock::MoveWallClock(ahead - std::exchange(off, ahead));
        server::ShiftClock(-ahead);
    }

private:
    std::chrono::hours off{};
};

}  // namespace

TEST_P(WrongClockContests, ContestsWorkLikeWithARightClock) {
    std::string stars, ends;
    for (int day = 0; day < 14; ++day, Clock::SimulateSleep(std::chrono::days(1))) {
        SetDevice(day < 7 ? GetParam().inFirstWeek : GetParam().inSecondWeek);
        ReadTournament();
        if (Tournament().OldTournamentData()) ends += fmt::format(" T{}:{}", day, EndTournament());
        // After an end, the next tournament must be known before a star is posted for it.
        ReadTournament();
        ReadLeague();
        if (TheLeague().OldLeague()) ends += fmt::format(" L{}:{}", day, EndLeague());
        if (!TheLeague().IsLeagueActive()) EnterLeague();
        Tournament().PostScore(1);
        TheLeague().PostScore(1);
        ReadTournament();
        ReadLeague();
        stars +=
            fmt::format(" {}/{}", OwnStars(Tournament().CurrentTournament()), OwnStars(TheLeague().CurrentLeague()));
    }
    // The first day is a Sunday, and each day brings one star in each contest. The league starts
    // over on the Mondays, days 1 and 8, and the tournament on the Thursdays, days 4 and 11. So
    // day 4 shows 1/4: the first star of the new tournament and the fourth of the league.
    EXPECT_EQ(stars, " 1/1 2/1 3/2 4/3 1/4 2/5 3/6 4/7 5/1 6/2 7/3 1/4 2/5 3/6")
        << "stars in the tournament and the league";
    EXPECT_EQ(ends, " L1:true T4:true L8:true T11:true");
}

TEST_P(WrongClockContests, PlayerCanAskTheTeamForLivesLikeWithARightClock) {
    TeamManager& teams = Teams();
    ASSERT_TRUE(Finish(teams.CreateTeam("Kiwis", "", "", eClanType::Open, 0)));
    std::string asked;
    for (int visit = 0; visit < 6; ++visit, Clock::SimulateSleep(3h)) {
        SetDevice(visit < 3 ? GetParam().inFirstWeek : GetParam().inSecondWeek);
        ASSERT_TRUE(Finish(teams.GetMyTeam()));
        // The time of the next request has to be converted to the device's clock, or a wrong clock
        // would let the player ask too early or wait too long.
        const bool mayAsk = teams.MyClan()->NextAskLivesTime <= Clock::UtcNow();
        asked += !mayAsk ? " waits" : Finish(teams.RequestLives()) ? " asks" : " refused";
    }
    // Three hours after asking, the player still has to wait, and after six hours may ask again.
    // The clock changes before the fourth visit and must not disturb this. "refused" would mean
    // that the game offered what the server doesn't allow.
    EXPECT_EQ(asked, " asks waits asks waits asks waits");
}

// The first pair is the right clock, for comparison. The last two change in the middle: one jumps
// back by 400 hours, and the other is corrected.
INSTANTIATE_TEST_SUITE_P(Clocks, WrongClockContests,
                         testing::Values(DeviceClock{0h, 0h}, DeviceClock{12h, 12h}, DeviceClock{72h, 72h},
                                         DeviceClock{-72h, -72h}, DeviceClock{200h, -200h}, DeviceClock{-72h, 0h}));

namespace {

// A player past the last level, who only has the league left to play.
class ClockTripContests : public ContestsTest, public testing::WithParamInterface<int> {
protected:
    void Visit() {
        ReadTournament();
        ReadLeague();
    }
    void Win(int stars) {
        Tournament().PostScore(stars);
        if (TheLeague().IsLeagueActive()) TheLeague().PostScore(stars);
        // Waits for the posts, so that the next read already includes these stars.
        Finish(Outbox::Instance().SendAll());
    }
    void End() {
        if (Tournament().OldTournamentData()) EndTournament();
        if (TheLeague().OldLeague()) EndLeague();
    }
    static bool IsOfThisWeek(const auto& contest) {
        // The end is exclusive: exactly one week after its start, a contest is already the
        // previous one.
        return contest && contest->StartTime.at <= Clock::UtcNow() && Clock::UtcNow() < contest->StartTime.at + aWeek;
    }
};

}  // namespace

TEST_P(ClockTripContests, PlayerReturnsToTheContestsOfThisWeek) {
    // The number of the test seeds the dice, so a failing trip happens again in the same way when
    // that test is repeated.
    Random dice(static_cast<std::uint32_t>(GetParam()));
    std::string story;
    Ticks off{};
    const auto set = [&](Ticks to) {
        story += fmt::format(" {}h", std::chrono::round<std::chrono::hours>(to).count());
        // The target is relative to the right time, so only the difference to the current offset
        // is moved.
        Clock::MoveWallClock(to - off);
        off = to;
    };
    const std::pair<const char*, std::function<void()>> actions[] = {
        {"visit", [this] { Visit(); }},
        {"enter", [this] { Finish(TheLeague().PostScore(0, false)); }},
        {"win", [this] { Win(3); }},
        {"end", [this] { End(); }},
        {"die", [this] {
             // This process goes on after the simulated kill, and would wait for these requests.
             Finish(Outbox::Instance().SendAll());
             KillAndRestart();
         }}};
    for (int week = 0; week < 3; ++week, Clock::SimulateSleep(aWeek)) {
        story += fmt::format("\nweek {}:", week);
        // Without any trip, the player stays away for the week and returns to contests that ended
        // meanwhile.
        for (int trip = dice.Range(0, 5); trip > 0; --trip) {
            set(dice.Range(0, 4) == 0 ? Ticks() : kit::DrawWrongClock(dice));
            for (int step = dice.Range(1, 6); step > 0; --step) {
                const auto& [name, act] = PickAny(dice, actions);
                story += fmt::format(" {}", name);
                act();
            }
        }
        set({});
        Visit();
        for (int ends = 0; Tournament().OldTournamentData() || TheLeague().OldLeague(); ++ends) {
            // Ending one contest can bring up another finished one from the trips, so a few rounds
            // are fine. The limit keeps a contest that can't be ended from looping forever.
            ASSERT_LT(ends, 3) << story;
            End();
            Visit();
        }
        ASSERT_TRUE(IsOfThisWeek(Tournament().CurrentTournament())) << story;
        ASSERT_TRUE(IsOfThisWeek(TheLeague().CurrentLeague())) << story;
        EnterLeague();
        Visit();
        // The player may not have entered the tournament yet, which gives -1. That counts as 0
        // here, because the 2 stars won next must lead to 2 and not to 1. The league needs no such
        // step, as it was entered above.
        const int inTournament = std::max(0, OwnStars(Tournament().CurrentTournament()));
        const int inLeague = OwnStars(TheLeague().CurrentLeague());
        Win(2);
        Visit();
        ASSERT_EQ(OwnStars(Tournament().CurrentTournament()), inTournament + 2) << story;
        ASSERT_EQ(OwnStars(TheLeague().CurrentLeague()), inLeague + 2) << story;
    }
}

INSTANTIATE_TEST_SUITE_P(Trips, ClockTripContests, testing::Range(0, kit::Rounds(20)));
