/*
 * Checks the leaderboards from the ranking of plain rows up to the visible screen. Most tests use
 * a game server in the test: the player's totals are changed with Win, PostScore sends them, and a
 * board's Changed event tells that its rows or state are new. The fixture counts these events for
 * the world's board, and Update waits for the next one. Tests switch the server or the device off
 * and on to see which rows stay, what is sent later and what the screen does by itself.
 */
#include <gtest/gtest.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/draw/Label.h"
#include "engine/ui/Toggle.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "sdk/SignInDialog.h"
#include "sdk/Simulation.h"
#include "sdk/SystemDialog.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/FacebookSDKManager.h"
#include "social/accounts/FriendsCache.h"
#include "social/boards/LBFriendsPanel.h"
#include "social/boards/LeaderboardsScreen.h"
#include "tests/kit/RealBackend.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

TEST(LeaderboardRows, RanksHaveNoGapsIfRowsAreLeftOut) {
    // Level 11 means ten levels won, so at most 30 stars, and 31 are too many. With 80 levels, the
    // highest level a player can reach is 81, so 82 is refused. Two of the five rows remain, and
    // the second still gets rank 2.
    const std::vector<LeaderboardResponseItem> players = {
        {.uid = "a", .name = "Ann", .level = 11, .stars = 30},
        {.uid = "b", .name = "", .level = 11, .stars = 30},
        {.uid = "c", .name = "Too many stars", .level = 11, .stars = 31},
        {.uid = "d", .name = "Beyond the last level", .level = 82, .stars = 30},
        {.uid = "a", .name = "Ann", .level = 1, .stars = 0, .metadata = {{"league_trophies", "2"}}}};
    const auto board = RankPlayers(players, 80);
    ASSERT_EQ(board.size(), 2u);
    EXPECT_EQ(board[1].Rank, 2);
    EXPECT_EQ(board[1].LeagueTrophies, "2");
    // Friends are listed whatever they have won, but only once each.
    EXPECT_EQ(RankFriends(players).size(), 4u);
    EXPECT_EQ(RankFriends(players).back().Rank, 4);
}

// Uses the real game server, whose simulated players fill the boards.
class LeaderboardsTest : public HomeTest {
protected:
    LeaderboardsTest() {
        // The identity is loaded to the end before the player's name and totals are set and before
        // a test can post a score.
        AccountLinks().AuthServiceInitialise();
        Finish(AccountLinks().LoadUserIdentity({}));
        player.SetPlayerName("Zora");
        player.UserAge = 30;
        Win(10);
        boards.World.Changed.Add([this] { ++replies; });
    }
    // Being offline is a state of the device, not of this fixture, so it would last into the next
    // test if this one stopped halfway.
    ~LeaderboardsTest() override { Device::SetOffline(false); }

    // Gives three stars for each level, the most that are possible, so the totals stay valid but
    // one more star makes them impossible.
    void Win(int levels) {
        player.CurrentMatchThreeLevel = player.CurrentMatchThreeLevel + levels;
        player.TotalStars = player.TotalStars + 3 * levels;
    }
    void Update() {
        // Read before the request, so that a reply which arrives at once is counted too.
        const int before = replies;
        boards.UpdateLeaderboardData();
        EXPECT_TRUE(Await([this, before] { return replies > before; }));
    }
    // Matches the whole entry with its status, so only accepted scores count, not attempts that
    // failed.
    long Posts() { return std::ranges::count(services.RecentRequests(), "POST /v2.0/leaderboard/score 200"); }

    kit::RealBackend services;
    LeaderboardManager& boards = LeaderboardManager::Instance();
    int replies = 0;  // for the world's board
};

TEST_F(LeaderboardsTest, OfflineScoreIsPostedOnceAfterReconnecting) {
    player.LeagueTrophiesCount = 2;
    boards.PostScore();
    EXPECT_TRUE(Await([this] { return Posts() == 1; }));
    Update();
    const int before = boards.World.OwnRow->Rank;
    // The board holds 100 rows, so a rank beyond 100 shows that the player's own row comes in
    // addition to them.
    EXPECT_GT(before, 100);
    EXPECT_EQ(boards.World.OwnRow->LeagueTrophies, "2") << "the other rows don't show this player";

    services.SetBehaviour("offline", "/");
    for (int won = 0; won < 3; ++won) {
        Win(20);
        boards.PostScore();
    }
    // One entry comes from the score posted above and three from the attempts while offline.
    EXPECT_TRUE(Await([this] { return log.Count("PostScore") >= 4; }));
    Update();
    EXPECT_EQ(boards.World.State(), LeaderboardState::Failed);
    EXPECT_EQ(boards.World.Rows.size(), 100u) << "earlier rows stay";

    services.SetBehaviour("up", "/");
    Update();
    // The first score and one more: the three wins while offline are sent together, as a single
    // score with the latest totals.
    EXPECT_EQ(Posts(), 2);
    EXPECT_LT(boards.World.OwnRow->Rank, before);
    // Another update without a new win must not post the score again.
    boards.UpdateLeaderboardData();
    waitsForOutsideWork = true;
    Run(1);
    EXPECT_EQ(Posts(), 2);
}

TEST_F(LeaderboardsTest, BoardIsRequestedAgainIfThePlayerWinsBeforeTheReply) {
    boards.UpdateLeaderboardData();
    Win(20);
    boards.PostScore();
    EXPECT_TRUE(Await([this] { return boards.World.IsDone(); }));
    // The first reply belongs to a request from before the win, so the board asks once more and is
    // done only after the second reply.
    EXPECT_EQ(replies, 2);
    const auto own = [this] { return boards.World.OwnRow->Rank; };
    const int shown = own();
    // Loading again must give the same rank, which proves that the rank shown before was already
    // up to date.
    boards.InvalidateLoad();
    Update();
    EXPECT_EQ(shown, own());
}

TEST_F(LeaderboardsTest, FriendsAppearAfterSigningIn) {
    SignInProviders().Start(true);
    LoadHome();
    MainUI::Instance()->RiderctToScreen(eGameScreens::LEADERBOARD);
    const SceneObject& main = *LeaderboardsScreen::Instance()->mainPanel;
    main.Find("Tabs/Friends")->Get<Toggle>()->SetOn(true);
    auto& panel = *main.Find("Friends")->Get<LBFriendsPanel>();
    EXPECT_TRUE(panel.connectFbPanel->IsActive());

    // A sign-in that works, but without the permission to read friends. The account is linked, yet
    // the panel must go on offering to connect.
    Simulation::SetReply("facebook", "ann without user_friends");
    Run(1);
    panel.ConnectFb();
    EXPECT_TRUE(Await([] { return AccountLinks().HasProvider(AuthProvider::Facebook); }));
    Run(1);
    EXPECT_TRUE(panel.connectFbPanel->IsActive()) << "the player still doesn't share the friends with the game";

    Simulation::SetReply("facebook", "ann");
    panel.ConnectFb();
    EXPECT_TRUE(Await([this] { return boards.Friends.Rows.size() > 1; }));
    EXPECT_FALSE(panel.connectFbPanel->IsActive());
    EXPECT_TRUE(panel.rankObj->IsActive());

    FriendsCache& friends = FriendsCache::Instance();
    EXPECT_TRUE(friends.ContainsFriendID("friend1"));
    // The player is no friend of her own, although the cache also holds her picture.
    EXPECT_FALSE(friends.ContainsFriendID("ann"));
    EXPECT_TRUE(Await([&friends] { return friends.GetProfilePic("friend12") && friends.GetProfilePic("ann"); }));
    // Started before the player logs out and finished afterwards. It must report failure and must
    // not fill the emptied cache again.
    const Task<bool> late = friends.GetFriends();
    SignInProviders().LogOut(Authentication_Type::FACEBOOK);
    EXPECT_FALSE(Finish(late));
    EXPECT_FALSE(friends.ContainsFriendID("friend1"));
}

TEST_F(LeaderboardsTest, SignInScreenPausesTheGame) {
    SceneObject::Create("Network").Add<FacebookSDKManager>();
    Run(1);
    const Task<FacebookSdk::LoginResult> signingIn = FacebookSDKManager::LoginFB();
    Run(1);
    EXPECT_EQ(Clock::TimeScale(), 0);
    SignInDialog& dialog = *SystemDialog::Instance()->Object().Get<SignInDialog>();
    // Nothing has been typed yet, so the dialog must stay open and the game paused. Only the
    // second tap, after a name was typed, lets time go on.
    dialog.OnSignIn();
    RunFrame();
    EXPECT_EQ(Clock::TimeScale(), 0) << "all players who enter no name would share an account";
    Input::Type("ann");
    RunFrame();
    dialog.OnSignIn();
    RunFrame();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(Facebook().HasPermission("email"));
    FacebookSDKManager::TryGetFriend();
    EXPECT_TRUE(Await([] { return FriendsCache::Instance().ContainsFriendID("friend1"); }));
    FacebookSDKManager::Logout();
    EXPECT_FALSE(Facebook().IsLoggedIn());
}

TEST_F(LeaderboardsTest, ImpossibleTotalsAreNotPosted) {
    // One star more than three for each level won.
    player.TotalStars = player.TotalStars + 1;
    Update();
    boards.PostScore();
    EXPECT_TRUE(log.Has("TotalStars out of range"));
    // A refused score must not start another load, so the board is still done right afterwards.
    EXPECT_TRUE(boards.World.IsDone());
}

TEST_F(LeaderboardsTest, ScreenShowsThePlayersRankAndRecoversFromBeingOffline) {
    Win(69);
    LoadHome();
    MainUI::Instance()->RiderctToScreen(eGameScreens::LEADERBOARD);
    EXPECT_TRUE(Await([this] { return boards.World.IsDone() && boards.Teams.IsDone(); }));
    Run(0.5);
    const auto& screen = *LeaderboardsScreen::Instance();
    const SceneObject& own = *screen.mainPanel->Find("Players/World/Own");
    EXPECT_TRUE(own.IsActive());
    EXPECT_EQ(own.Find("Who/Name/Plain")->Get<Label>()->text, "Zora");
    // Reads the medal on the first badge in the panel's list, which must belong to rank 1 for
    // players and teams alike.
    const auto firstPlace = [](const SceneObject& panel) {
        return panel.GetInChildren<RecyclingList>()->Object().GetInChildren<RankBadge>()->medalNumber->text;
    };
    EXPECT_EQ(firstPlace(*screen.mainPanel->Find("Players/World")), "1");

    screen.mainPanel->Find("Tabs/Teams")->Get<Toggle>()->SetOn(true);
    Run(0.2);
    EXPECT_EQ(firstPlace(*screen.mainPanel->Find("Teams")), "1");

    const auto& connectionChanged = NetworkConnectionListener::Instance().InternetAvailabilityChanged;
    Device::SetOffline(true);
    // The event is raised by hand, so the panels must change at once, without waiting for the
    // listener to notice the device's state.
    connectionChanged(false);
    EXPECT_TRUE(screen.noInternetPanel->IsActive());
    EXPECT_FALSE(screen.mainPanel->IsActive());
    Device::SetOffline(false);
    connectionChanged(true);
    EXPECT_TRUE(screen.mainPanel->IsActive());

    services.SetBehaviour("500", "/v1.0/leaderboard");
    boards.InvalidateLoad();  // the visible screen reloads them
    EXPECT_TRUE(Await([this] { return boards.World.State() == LeaderboardState::Failed; }));
    const LeaderboardTable<ClanLeaderboardItemInfo>& teams = boards.Teams;
    EXPECT_TRUE(Await([&teams] { return teams.State() == LeaderboardState::Failed; }));
    // After the failure the teams' board is requested again by itself. The panel is updated during
    // this attempt, because that is when it could wrongly hide its rows.
    EXPECT_TRUE(Await([&teams] { return teams.State() == LeaderboardState::Requested; }));
    auto& teamsPanel = *screen.mainPanel->Find("Teams")->Get<ClanLBPanel>();
    teamsPanel.UpdateLB();
    EXPECT_TRUE(teamsPanel.rankObj->IsActive()) << "the rows stay during the next attempt";
    services.SetBehaviour("up");
    EXPECT_TRUE(Await([this] { return boards.World.State() == LeaderboardState::Loaded; }, 1))
        << "the screen recovers without the player";
}

}  // namespace
}  // namespace brisklane
