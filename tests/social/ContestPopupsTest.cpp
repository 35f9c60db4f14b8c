/*
 * Plays the popups and home icons of the league and the star tournament as a player would: the
 * tests tap their parts, wait for the result, and compare coins, trophies and texts. Many of them
 * write a finished contest into the saved data, let an icon or a manager load it, and then open
 * the popup in which it is claimed or closed. This order matters, because the popup shows what has
 * been loaded. The backend answers normally unless SetBehaviour makes a path fail or slow, and
 * "up" ends such a failure before the next attempt.
 */
#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "board/level_flow/ProfilePlayerState.h"
#include "engine/device/Device.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/LiveEvents.h"
#include "social/boards/LeaderboardManager.h"
#include "social/league/Contests.h"
#include "social/league/LeagueManager.h"
#include "social/league/LeaguePopups.h"
#include "social/league/LeagueRewardPopup.h"
#include "social/tournament/StarTournamentIcon.h"
#include "social/tournament/StarTournamentPopups.h"
#include "social/tournament/StarsTournamentManager.h"
#include "social/tournament/TournamentMemberPanel.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/SavedProfiles.h"
#include "tests/meta_shell/HomePopupsTest.h"
#include "tests/social/feed/TeamPlayerTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

class ContestPopups : public HomePopupsTest {
protected:
    ContestPopups() {
        AccountLinks().AuthServiceInitialise();
        Finish(AccountLinks().LoadUserIdentity({}));
        // The icon offers no tournament below its UnlockLevel, so tests that don't choose a level
        // themselves need one that is high enough.
        player.CurrentMatchThreeLevel = 81;
    }
    // Saves a finished contest in which the player has this rank, as if the game had been killed while ending it.
    void SaveFinishedContest(const char* key, int rank) {
        // The list of rewards has one entry, so rank 1 wins 500 coins and rank 2 wins nothing. The
        // text breaks off after "Rank": and the number and the last brace complete it, so that one
        // template serves both cases.
        const std::string contest =
            R"({"StartTime":"2026-02-01","EndTime":"2026-02-08","Rewards":[{"CoinReward":500}],"GroupData":{"Players":[)"
            R"({"Rank":1,"PlayerName":"<b>Ann"},{"Rank":2,"PlayerName":"Bo"}]},"Rank":)";
        CustomDataManager::Instance()->SetString(key, contest + std::to_string(rank) + "}");
    }
    // Waits until the standings of the finished tournament are shown.
    bool WaitForFinalStandings() {
        // The part is looked up only when the right popup is on top, since the comparison comes
        // first.
        return Await([] { return Top() == STAR_TOURNAMENT_POPUP && Part("Frame/Own/Over").IsActive(); });
    }

    // As a member, it is constructed before the constructor's body runs, so the backend already
    // exists when the identity is loaded there.
    kit::RealBackend services;
};

TEST_F(ContestPopups, RewardIsClaimedOnceAndBeforeTheNextInvitation) {
    const int before = player.CoinsCount;
    SaveFinishedContest("StarTournamentEnding", 1);
    auto& icon = *CreateFromTemplate("home_icons/star_tournament")->Get<StarTournamentIcon>();
    icon.Init();
    icon.OpenPending({.isLaunch = true});
    EXPECT_TRUE(Await([] { return Tournament().OldTournamentData().has_value(); }));
    StarTournamentPopup::Open();
    ASSERT_TRUE(WaitForFinalStandings());
    Run(1);
    PressBack();
    EXPECT_EQ(Top(), STAR_TOURNAMENT_POPUP) << "the popup stays open for the player";
    // Rank 1 has a prize, so the popup offers Claim instead of Done. Neither the back button nor
    // Done may end the tournament without paying.
    EXPECT_FALSE(Part("Frame/Own/Over/Done").IsActiveSelf());

    // Only the request that ends the tournament fails. The popup closes without paying, and the
    // result must still be there when the popup opens again below.
    services.SetBehaviour("500", "/v1.0/startournament/end");
    Tap(Part("Frame/Own/Over/Claim"));
    EXPECT_TRUE(Await([] { return Top() == NONE; }));
    EXPECT_EQ(player.CoinsCount, before) << "the server hasn't ended the tournament";

    services.SetBehaviour("up");
    StarTournamentPopup::Open();
    ASSERT_TRUE(WaitForFinalStandings());
    Run(1);
    // Looked up once, so that the second tap reaches the same button whatever the first tap has
    // done to the popup.
    SceneObject& claim = Part("Frame/Own/Over/Claim");
    Tap(claim);
    Tap(claim);
    waitsForOutsideWork = true;  // for a second reply, which must not pay again
    EXPECT_TRUE(Await([] { return !Tournament().OldTournamentData(); }));
    EXPECT_EQ(player.CoinsCount, before + 500);
    EXPECT_TRUE(Await([] { return Top() == GENERIC_REWARD_POPUP; }));
    // A second payment could come later than the first, so the coins are compared again after some
    // time. Paying twice would give before + 1000.
    Run(1);
    EXPECT_EQ(player.CoinsCount, before + 500);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    // The invitation has to wait until the reward popup is closed, or it would cover the prize.
    EXPECT_TRUE(Await([] { return Top() == STAR_TOURNAMENT_INTRO_POPUP; }));
}

TEST_F(ContestPopups, RewardRemainsAfterAFailedRequest) {
    LeaderboardManager::Instance();  // receives the cup
    const int before = player.CoinsCount;
    SaveFinishedContest("LeagueEnding", 1);
    Finish(TheLeague().GetLeagueDetails());
    EXPECT_TRUE(TheLeague().OldLeague());
    services.SetBehaviour("500", "/v1.0/champleague/end");
    LeaguePopup::Open();
    Run(1);
    Tap(Part("Frame/Own/Over/Claim"));
    EXPECT_TRUE(Await([] { return Top() == NONE; }));
    EXPECT_EQ(player.CoinsCount, before);

    services.SetBehaviour("up");
    LeaguePopup::Open();
    Run(1);
    Tap(Part("Frame/Own/Over/Claim"));
    EXPECT_TRUE(Await([] { return !TheLeague().OldLeague(); }));
    EXPECT_EQ(player.CoinsCount, before + 500);
    EXPECT_TRUE(Await([] { return Top() == LEAGUE_REWARD_POPUP; }));
    EXPECT_EQ(player.LeagueTrophiesCount, 1);
    // Counts the posts that were answered with status 200. A failed post is listed with another
    // status and doesn't count as a cup in the ranking.
    const auto posts = [this] {
        return std::ranges::count(services.RecentRequests(), "POST /v2.0/leaderboard/score 200");
    };
    EXPECT_TRUE(Await([&] { return posts() == 1; })) << "the ranking doesn't show the cup";
    EXPECT_TRUE(Part("Ribbon/Badge/Place").IsActiveSelf());
    EXPECT_FALSE(Part("Ribbon/Badge/Laurel").IsActiveSelf());
}

TEST_F(ContestPopups, KilledGameKeepsTheContestOrItsReward) {
    const std::pair<const char*, void (*)()> contests[] = {{"LeagueEnding", &LeaguePopup::Open},
                                                           {"StarTournamentEnding", &StarTournamentPopup::Open}};
    // Both contests are saved before either popup opens, so the second one must also survive the
    // first one's claim.
    for (const auto& [ending, open] : contests) SaveFinishedContest(ending, 1);
    Finish(TheLeague().GetLeagueDetails());
    EXPECT_TRUE(TheLeague().OldLeague());
    for (const auto& [ending, open] : contests) {
        // Starting from zero for each contest makes the saved coins either "0" or "500", whatever
        // the previous contest paid.
        player.CoinsCount = 0;
        open();
        ASSERT_TRUE(Await([] { return Top() != NONE && Part("Frame/Own/Over/Claim").IsActive(); }));
        Run(1);
        // Collects each profile that is saved from here on. Each is what the player would have
        // after a kill at that moment, so it has to be consistent by itself.
        const kit::SavedProfiles saves;
        Tap(Part("Frame/Own/Over/Claim"));
        EXPECT_TRUE(Await([this] { return player.CoinsCount == 500; }));
        // Coins and contest must change in the same save. While the ending is still stored, the
        // coins have to be 0, or a restart would pay again; once it is empty, they have to be 500,
        // or the prize would be lost.
        for (const DataContainer& saved : saves.all)
            EXPECT_EQ(saved.GetValue("CoinsCount"), saved.GetValue(ending)->empty() ? "500" : "0") << ending;
        // Without this, the loop above would also pass if nothing had been saved.
        EXPECT_GT(saves.all.size(), 1u);
        Run(1);
        PopupManager::Instance()->TopPopup()->ClosePopup(false);
        Run(1);
    }
}

TEST_F(ContestPopups, PopupWithoutARewardCanBeClosed) {
    SaveFinishedContest("LeagueEnding", 2);
    Finish(TheLeague().GetLeagueDetails());
    EXPECT_TRUE(TheLeague().OldLeague());
    LeaguePopup::Open();
    Run(1);
    // Rank 2 is beyond the single reward, so there is nothing to claim and Done takes the button's
    // place. Closing the popup this way still has to end the league, but gives no cup.
    EXPECT_FALSE(Part("Frame/Own/Over/Claim").IsActiveSelf());
    Tap(Part("Frame/Own/Over/Done"));
    EXPECT_TRUE(Await([] { return !TheLeague().OldLeague(); }));
    EXPECT_EQ(player.LeagueTrophiesCount, 0);
}

TEST_F(ContestPopups, ResultWithoutAPrizeStaysUntilItIsClosedOrALevelBegins) {
    SceneObject::Create("Contests").Add<Contests>();
    StarsTournamentManager& manager = Tournament();
    auto& icon = *CreateFromTemplate("home_icons/star_tournament")->Get<StarTournamentIcon>();
    const auto showResult = [&] {
        SaveFinishedContest("StarTournamentEnding", 2);
        icon.Init();
        EXPECT_TRUE(Await([&] { return manager.OldTournamentData().has_value(); }));
        Run(1);
        EXPECT_EQ(icon.RankText->text, "2") << "the player hasn't seen it yet";
        // With a prize, the icon would show the text for claiming here. An empty text means that
        // there is a result to look at, but nothing to collect.
        EXPECT_EQ(icon.timer->timerTxt->text, "");
    };
    waitsForOutsideWork = true;
    showResult();
    icon.OnTapped();
    ASSERT_TRUE(WaitForFinalStandings());
    Run(1);
    Tap(Part("Frame/Own/Over/Done"));
    EXPECT_TRUE(Await([&] { return icon.timer->timerTxt->text != ""; })) << "the next tournament has begun";
    EXPECT_EQ(icon.RankText->text, "");

    showResult();
    // Starting a level drops a result without a prize. Otherwise the old tournament would stay in
    // the way, and the stars posted next couldn't count for the new one.
    ProfilePlayerState().OnLevelStarted("easy");
    EXPECT_TRUE(Await([&] { return !manager.OldTournamentData(); }));
    manager.PostScore(3);
    icon.Init();
    EXPECT_TRUE(Await([&] { return icon.RankText->text != ""; })) << "the level counts for the next tournament";
}

TEST_F(ContestPopups, IconInvitesThePlayerAndShowsThePrize) {
    SceneObject::Create("Contests").Add<Contests>();
    SceneObject& icon = *CreateFromTemplate("home_icons/star_tournament");
    auto& tournament = *icon.Get<StarTournamentIcon>();
    EXPECT_FALSE(icon.IsActiveSelf());
    // One level below the limit, to test the boundary from both sides.
    player.CurrentMatchThreeLevel = starTournamentConfig->UnlockLevel - 1;
    waitsForOutsideWork = true;
    tournament.Init();
    // There is no event to wait for when nothing should happen, so the test just lets some time
    // pass.
    Run(0.5);
    EXPECT_FALSE(Tournament().CurrentTournament()) << "the tournament isn't unlocked yet";

    player.CurrentMatchThreeLevel = starTournamentConfig->UnlockLevel;
    tournament.Init();
    tournament.OpenPending({.isLaunch = true});
    EXPECT_TRUE(Await([] { return Top() == STAR_TOURNAMENT_INTRO_POPUP; }));
    EXPECT_TRUE(icon.IsActiveSelf());
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);

    SaveFinishedContest("StarTournamentEnding", 1);
    tournament.Init();
    // A reference, so that the wait below sees the text change. A copy would keep the first value.
    const std::string& state = tournament.timer->timerTxt->text;
    EXPECT_TRUE(Await([&] { return state == LanguageManager::Instance().GetTextFromID("strClaim"); }));
    EXPECT_EQ(tournament.RankText->text, "1");

    // Unlike a result without a prize, this one must survive the start of a level.
    ProfilePlayerState().OnLevelStarted("easy");
    Run(1);
    EXPECT_TRUE(Tournament().OldTournamentData()) << "the player can still claim the prize";
}

// Other players won stars after the player last saw the standings.
TEST_F(ContestPopups, FinalRankCountsForAPlayerWhoWasAway) {
    StarsTournamentManager& manager = Tournament();
    Finish(manager.GetTournamentDetails());
    manager.PostScore(3);
    EXPECT_TRUE(Await([&manager] { return manager.CachedStars() == 0; }));
    // Reads the tournament again after the stars have arrived, so that the rank to compare with
    // already includes them.
    Finish(manager.GetTournamentDetails());
    const int rankBefore = manager.CurrentTournament()->Rank;

    Device::SetOffline(true);
    // The tournament ends during this week while the device is offline, so the icon knows that it
    // is over but not the final rank.
    Clock::SimulateSleep(std::chrono::days(7));
    auto& icon = *CreateFromTemplate("home_icons/star_tournament")->Get<StarTournamentIcon>();
    icon.Init();
    EXPECT_EQ(icon.timer->timerTxt->text, "Finished");
    Device::SetOffline(false);
    icon.OnTapped();
    const auto rankShown = [] { return Part("Frame/Own/Rank").Get<Label>()->text; };
    ASSERT_TRUE(WaitForFinalStandings());
    EXPECT_EQ(rankShown(), std::to_string(manager.OldTournamentData()->Rank));
    // A greater number is a worse rank. It shows that the popup fetched the final standings and
    // didn't reuse the rank seen before the player left.
    EXPECT_GT(std::stoi(rankShown()), rankBefore);

    // The test reports the connection itself. The icon should then leave its "Finished" state
    // without another tap.
    NetworkConnectionListener::Instance().InternetAvailabilityChanged(true);
    EXPECT_TRUE(Await([&icon] { return icon.timer->timerTxt->text != "Finished"; }));
}

TEST_F(TeamPlayerTest, TwoButtonsLeadFromTheHubIntoTheLeague) {
    SceneObject::Create("Contests").Add<Contests>();
    player.CurrentMatchThreeLevel = LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels + 1;
    LoadHome();
    EXPECT_TRUE(Await([] { return Tournament().CurrentTournament().has_value(); }));
    // An open popup would lie over the hub, whose button is tapped next.
    CloseAllPopups();  // includes the tournament's invitation
    Tap(OnHub("EnterLeague"));
    ASSERT_TRUE(Await([] { return Top() == LEAGUE_INTRO_POPUP; }));
    Run(1);
    Tap(Part("Frame/Enter"));
    EXPECT_TRUE(Await([] { return League::Get().IsActive(); }));
    EXPECT_THAT(CloseAllPopups(), testing::Contains(LEVEL_GOALS_LEAGUE)) << "the goals of the first stage";
    Tap(OnHub("LeagueRank"));
    EXPECT_TRUE(
        Await([] { return Top() == LEAGUE_POPUP && Part("Frame/List").GetInChildren<TournamentMemberPanel>(); }));
}

TEST_F(ContestPopups, StandingsAppearAlthoughTheLeagueIsLoadedAgainInTheSameFrame) {
    Finish(TheLeague().GetLeagueDetails());
    // Posting a score enters the player, which gives the league standings to show.
    EXPECT_TRUE(Finish(TheLeague().PostScore(3)));
    waitsForOutsideWork = true;
    services.SetBehaviour("slow", "/v1.0/champleague");
    LeaguePopup::Open();
    Run(1);
    TheLeague().GetLeagueDetails();  // as the home screen does
    Run(1);
    // One long frame, so that the popup's reply and the later one are both handled before the
    // popup can do anything in between.
    RunFrame(5);  // both replies arrive
    // A popup that looked for the standings here now would find none, so it mustn't depend on the
    // league still holding them.
    EXPECT_FALSE(TheLeague().CurrentLeague()->GroupData) << "the second reply has no standings";
    Run(1);
    EXPECT_TRUE(Part("Frame/List").GetInChildren<TournamentMemberPanel>());
}

TEST_F(ContestPopups, OrdinalsFollowTheLanguage) {
    EXPECT_EQ(Ordinal(3), "3rd");
    EXPECT_EQ(Ordinal(25), "25th");
    // The texts end at 25. Numbers outside the range, like 26 and 0, give an empty text instead of
    // a wrong ordinal.
    EXPECT_EQ(Ordinal(26), "");
    EXPECT_EQ(Ordinal(0), "");
    LanguageManager::Instance().ChangeLanguage("German");
    EXPECT_EQ(Ordinal(3), "3.");
}

}  // namespace
}  // namespace brisklane
