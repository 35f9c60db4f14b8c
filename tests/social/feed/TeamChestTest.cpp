/*
 * Follows the team chest from the stars that players win to the reward, in its popup, its icon and
 * the server's data. Stars given to PostScore can wait in the Outbox until a connection works;
 * Load sends them and fetches the team, which brings the chest's new count. ClanChestEventManager
 * holds the current event, and its Next can still point to last week's chest until the player has
 * dealt with that. The first tests set up the event by hand with Begin, while later ones found a
 * real team and move the clock to reach another week.
 */
#include <gmock/gmock.h>

#include "backend/session/Outbox.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "engine/scene/World.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"
#include "game/timers/CountDownTimer.h"
#include "game/timers/ServerTime.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/feed/ClanChestEventPopup.h"
#include "social/feed/TeamChestIcon.h"
#include "social/teams/TeamServices.h"
#include "social/teams/popups/ClanInfoPopup.h"
#include "social/teams/popups/MyClanInfoPopup.h"
#include "tests/social/feed/TeamPlayerTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

class TeamChestEvent : public TeamPlayerTest {
protected:
    // Below the level of the star tournament, whose popup would appear late.
    TeamChestEvent() { player.CurrentMatchThreeLevel = 20; }
    // Replaces the current event, so a reference from an earlier call is no longer valid. A
    // negative time gives an event that has already ended.
    ClanChestEventInfo& Begin(const std::string& week, std::chrono::hours left) {
        ClanChestEventInfo& chest = chests.EventInfo.emplace();
        chest.EventWeekId = chest.EventId = week;
        chest.EventEndDateTime = ServerTime::GetServerUTCTime() + left;
        return chest;
    }
    // Loads the team, after all stars have arrived.
    void Load() {
        // The team is fetched before the stars are sent, so the first round can miss them. The
        // second round fetches the count that includes them.
        for (int time = 0; time < 2; ++time) {
            Finish(teams.GetMyTeam());
            Finish(Outbox::Instance().SendAll());
            Run(0.5);
        }
    }
    std::string Status() const { return Part("Frame/Status").Get<Label>()->text; }

    ClanChestEventManager& chests = TheTeamChest();
};

TEST_F(TeamChestEvent, EachChestOpensOnce) {
    const int coins = player.CoinsCount;
    const struct {
        const char* week;
        int won;  // by now, in coins
    } openings[] = {{"first", 300}, {"first", 300}, {"second", 600}, {"first", 600}};
    for (const auto& [week, won] : openings) {
        ClanChestEventInfo& chest = Begin(week, std::chrono::hours(1));
        chest.CurrentStars = chest.TargetStars = 40;
        chest.RewardList = {{"Coin", 300}, {"Shovel", 1}};
        PopupManager::Open(CLAN_CHEST_EVENT_POPUP);
        Run(1);
        ASSERT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
        // The button is missing if the chest was opened before, and then the coins must stay as
        // they are.
        if (Part("Frame/Open").IsActive()) Tap(Part("Frame/Open"));
        EXPECT_EQ(player.CoinsCount, coins + won) << week;
        Run(2);
        // Opening a chest can bring up more popups, so they are closed one by one until none is
        // left for the next round.
        for (; Top() != NONE; Run(1)) PopupManager::Instance()->TopPopup()->ClosePopup(false);
    }
    // Going back to "first" didn't change this value. As that chest was refused all the same, this
    // one ID can't be all that the game remembers.
    EXPECT_EQ(Saved<std::string>("ClanChestRewardCollectedWeekId").Get(), "second");
}

TEST_F(TeamChestEvent, PopupFollowsTheEvent) {
    const struct {
        int stars, target;
        int hoursLeft;
        bool collected;
        const char *status, *panel;
    } cases[] = {
        {5, 10, 1, false, "Collect 10 stars together", "Time"},
        {0, 0, 1, false, "Collect 0 stars together", "Time"},
        {10, 10, 1, false, "You did it! Open the Team Chest.", "Open"},
        {10, 10, 1, true, "You have opened this chest", "Finished"},
        {10, 10, -1, false, "You did it! Open the Team Chest.", "Open"},
        {5, 10, -1, false, "Not enough stars this time", "Finished"},
    };
    for (const auto& each : cases) {
        // The status doubles as the week's ID. Two cases share a text and so a week, but the
        // collected case has a text of its own and doesn't affect them.
        ClanChestEventInfo& chest = Begin(each.status, std::chrono::hours(each.hoursLeft));
        chest.CurrentStars = each.stars;
        chest.TargetStars = each.target;
        if (each.collected) chests.ClanChestRewardCollected(chest);
        PopupManager::Open(CLAN_CHEST_EVENT_POPUP);
        Run(1);
        EXPECT_EQ(Status(), each.status);
        for (const std::string panel : {"Time", "Open", "Finished"})
            EXPECT_EQ(Part("Frame/" + panel).IsActive(), panel == each.panel) << panel << ": " << each.status;
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
}

TEST_F(TeamChestEvent, TeamFillsItsChestEachWeek) {
    LoadHome();
    CloseAllPopups();
    Load();
    const WeakRef<TeamChestIcon> icon = TeamChestIcon::Instance();
    ASSERT_TRUE(icon->Object().IsActiveSelf());
    icon->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), JOIN_CLAN_OPEN_CHEST_POPUP);
    Press("Frame/Join");
    EXPECT_EQ(MainUI::Instance()->SelectedScreen(), eGameScreens::CLAN);
    FoundTeam();
    const int target = chests.EventInfo->TargetStars;

    // Each of these stars must count exactly once.
    int won = 0;
    // The star is won with this connection and sent again once the server is up. The count must go
    // 1, 2, 3, 4, so a star that is lost or sent twice shows in its own round.
    for (const char* connection : {"500", "lost", "offline", "up"}) {
        SCOPED_TRACE(connection);
        services.SetBehaviour(connection);
        TeamChest::Get().PostScore(1);
        Run(1);
        services.SetBehaviour("up");
        Load();
        EXPECT_EQ(chests.EventInfo->CurrentStars, ++won);
    }
    EXPECT_FALSE(icon->full->IsActiveSelf());
    // The four stars from the loop are already in the chest, so this fills it exactly.
    TeamChest::Get().PostScore(target - won);
    Load();
    EXPECT_TRUE(icon->full->IsActiveSelf());

    Clock::SimulateSleep(std::chrono::days(1));  // a new week, which the game doesn't know yet
    TeamChest::Get().PostScore(2);
    Load();
    // Both stars belong to the new week's chest, even though the game still had the old event when
    // they were won.
    EXPECT_EQ(chests.EventInfo->CurrentStars, 2);
    EXPECT_EQ(icon->timer->timerTxt->text, "6d 19h") << "until then, last week's chest can be opened";
    const int coins = player.CoinsCount;
    icon->ClanChestDelegate();
    Run(1);
    ASSERT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
    Press("Frame/Open");
    EXPECT_GT(player.CoinsCount, coins);
    // Next returns the current event only when no earlier chest is waiting for the player.
    EXPECT_EQ(chests.Next(), &*chests.EventInfo) << "last week's chest is open";
    EXPECT_FALSE(icon->full->IsActiveSelf());

    // The next chest is missed, although the stars of the last three levels still arrive. The player learns it once.
    services.SetBehaviour("500");
    // These stars meet a failing server and the one below a device without a connection. All three
    // are won before the week ends, so they belong to the old chest even if they arrive in the new
    // week.
    for (int level = 0; level < 2; ++level) TeamChest::Get().PostScore(1);
    Run(1);
    Device::SetOffline(true);
    TeamChest::Get().PostScore(1);
    Clock::SimulateSleep(std::chrono::days(7));
    Device::SetOffline(false);
    services.SetBehaviour("up");
    Load();
    EXPECT_NE(chests.Next(), &*chests.EventInfo);
    // Two stars from the start of this week, two from the failing server and one from offline make
    // five. The member with the most stars comes first.
    EXPECT_EQ(chests.Next()->Members.front().TotalStars, 2 + 2 + 1) << "the player has won the most stars";
    CloseAllPopups();
    icon->ClanChestDelegate();
    Run(1);
    ASSERT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
    EXPECT_EQ(Status(), "Not enough stars this time");
    // Seeing the popup once is enough: after it, the missed chest no longer hides the new one.
    EXPECT_EQ(chests.Next(), &*chests.EventInfo);
    EXPECT_NE(icon->timer->timerTxt->text, "Finished") << "the icon shows the new week's chest";
}

TEST_F(TeamChestEvent, FullChestCanBeOpenedAfterLeavingTheTeam) {
    LoadHome();
    CloseAllPopups();
    FoundTeam();
    kit::TestClient().Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join");  // otherwise, the team would be deleted
    Load();
    TeamChest::Get().PostScore(chests.EventInfo->TargetStars);
    Load();
    EXPECT_TRUE(Finish(teams.LeaveTeam()));
    Load();
    // A player without a team would normally be asked to join one here, but the full chest comes
    // first.
    TeamChestIcon::Instance()->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
}

// The server deletes a team without members, together with its chest.
TEST_F(TeamChestEvent, FullChestIsOpenedBeforeTheLastMemberLeaves) {
    SceneObject::Create("TeamServices").Add<TeamServices>();
    LoadHome();
    CloseAllPopups();
    // Another client founds this team, so it has a member and exists when the player wants to join
    // it.
    kit::TestClient().Post("/v1.0/teams", R"({"name":"Beta","public":true})");
    // There are two ways to leave: directly, or by joining another team. Both must open the full
    // chest first.
    for (const bool joinsAnother : {false, true}) {
        FoundTeam();
        Load();
        TeamChest::Get().PostScore(chests.EventInfo->TargetStars);
        Load();
        // Both rounds can fall into the same week. Without forgetting the first chest, the second
        // would count as opened already and give no coins.
        for (const char* key : {"ClanChestRewardCollectedWeekId", "ClanChestCollectedWeeks"})
            CustomDataManager::Instance()->DeleteKey(key);
        const std::string team = teams.MyClan()->ClanId;
        const int coins = player.CoinsCount;
        if (joinsAnother)
            ClanInfoPopup::Open(Finish(teams.SearchTeam("Beta"))->front());
        else
            MyClanInfoPopup::Open(*teams.MyClan());
        Run(1);
        const BasePopup& popup = *PopupManager::Instance()->TopPopup();
        if (joinsAnother) {
            EXPECT_TRUE(Await([] { return Part("Frame/Join").IsActive(); }));
            popup.Object().Get<ClanInfoPopup>()->JoinBtnDelegate();
        } else {
            popup.Object().Get<MyClanInfoPopup>()->LeaveBtnDelegate();
        }
        Run(1);
        Press("Frame/Yes");
        // After joining there is a team again, so a different ID also shows that the player has
        // left the old one.
        EXPECT_TRUE(Await([&] { return !teams.MyClan() || teams.MyClan()->ClanId != team; }));
        EXPECT_GT(player.CoinsCount, coins);
        Run(5);
        CloseAllPopups();
    }
}

TEST_F(TeamChestEvent, IconFollowsTheTeam) {
    SceneObject::Create("TeamServices").Add<TeamServices>();
    LoadHome();
    CloseAllPopups();
    FoundTeam();
    Load();
    const WeakRef<TeamChestIcon> icon = TeamChestIcon::Instance();
    const kit::TestClient mate;
    const std::string team = teams.MyClan()->ClanId;
    mate.Post("/v1.0/teams/" + team + "/join");
    // The mate's stars go straight to the server, so the game can't know of them until it asks
    // again.
    mate.Post("/v1.0/teams/chest",
              ToJson(TeamChestStarsRequestData{chests.EventInfo->EventWeekId, team, chests.EventInfo->TargetStars}));
    waitsForOutsideWork = true;
    // Minimises the game and comes back to it, which must be enough to load the team again.
    World::SendPaused(true);
    World::SendPaused(false);
    Run(1);
    EXPECT_TRUE(icon->full->IsActiveSelf()) << "the mate has filled the chest meanwhile";

    EXPECT_TRUE(Finish(teams.LeaveTeam()));
    Run(1);
    EXPECT_EQ(icon->stateText->text, "Join");
    EXPECT_FALSE(icon->full->IsActiveSelf());
}

TEST_F(TeamChestEvent, MembersWithoutAConnectionAreNotAskedToJoin) {
    SceneObject::Create("TeamServices").Add<TeamServices>();
    FoundTeam();
    Load();
    // Forgets the loaded team and chest but not that the player is a member. The icon must
    // therefore report the missing connection instead of offering to join a team.
    teams.Reset();  // as at the next start
    chests.Reset();
    services.SetBehaviour("500");
    LoadHome();
    CloseAllPopups();
    TeamChestIcon::Instance()->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), NONE);
    EXPECT_EQ(TextFeedbackManager::Instance()->text->stringID, "strNoInternet");
    EXPECT_TRUE(Team::Get().IsMember());

    services.SetBehaviour("up");
    waitsForOutsideWork = true;
    // Waits up to 300 frames of one second each and ends as soon as the team has arrived, without
    // any tap.
    for (int second = 0; second < 300 && !teams.MyClan(); ++second) RunFrame(1);
    EXPECT_TRUE(teams.MyClan()) << "the game tries again by itself";
    TeamChestIcon::Instance()->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
}

// Older servers have no chests.
TEST_F(TeamChestEvent, IconIsHiddenWithoutChests) {
    // An event saved earlier must not bring the icon back once an empty one has been applied.
    Begin("week", std::chrono::hours(1)).Save();
    chests.Apply({});
    LoadHome();
    chests.Apply({});
    TeamChestIcon::Instance()->Init();
    EXPECT_FALSE(TeamChestIcon::Instance()->Object().IsActiveSelf());
    TeamChest::Get().PostScore(1);
    // Without a chest the star must be dropped, as it would otherwise wait in the outbox for a
    // server that can't take it.
    EXPECT_TRUE(Outbox::Instance().Bodies(OutboxKind::TeamChestStars).empty());
}

}  // namespace
}  // namespace brisklane
