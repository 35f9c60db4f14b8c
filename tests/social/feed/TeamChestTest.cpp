#include <gmock/gmock.h>

#include "engine/draw/Label.h"
#include "game/neighbours/LiveEvents.h"
#include "game/profile/Saved.h"
#include "game/timers/ServerTime.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/feed/ClanChestEventPopup.h"
#include "social/feed/TeamChestIcon.h"
#include "tests/social/feed/TeamPlayerTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

class TeamChestEvent : public TeamPlayerTest {
protected:
    TeamChestEvent() { player.CurrentMatchThreeLevel = 20; }  // before the star tournament, whose popup comes late
    void Fetch() {
        Hear([this](auto hear) { chests.GetCurrentClanChestEventDetail([hear] { hear(true); }); });
    }
    void Send(int stars) {
        Hear([stars](auto hear) { TeamChest::Get().SendStars(stars, [hear] { hear(true); }); });
    }
    std::string Status() const { return Part("Frame/Status").Get<Label>()->text; }

    ClanChestEventManager& chests = ClanChestEventManager::Instance();
};

TEST_F(TeamChestEvent, FillsWithWonStarsAndOpensOnce) {
    FoundTeam();
    Fetch();
    ASSERT_TRUE(TeamChest::Get().Running());
    EXPECT_EQ(chests.EventInfo->TargetStars, 40);
    Send(39);
    EXPECT_FALSE(TeamChest::Get().Running()->IsTargetAchieved);
    Send(1);
    EXPECT_TRUE(TeamChest::Get().Running()->IsTargetAchieved);
    Fetch();
    EXPECT_EQ(chests.EventInfo->CurrentStars, 40);
    EXPECT_EQ(chests.EventInfo->Members.at(0).TotalStars, 40);

    const GenericRewardData reward = chests.EventInfo->Reward();
    const int coins = player.CoinsCount;
    for (const int expected : {coins + reward.CoinReward, coins + reward.CoinReward}) {
        PopupManager::Open(CLAN_CHEST_EVENT_POPUP);
        Run(1);
        ASSERT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
        if (Part("Frame/Open").IsActive()) Press("Frame/Open");
        EXPECT_EQ(player.CoinsCount, expected);
        Run(2);
        for (; Top() != NONE; Run(1)) PopupManager::Instance()->PopFromStack();
    }
    Fetch();
    EXPECT_TRUE(chests.EventInfo->IsRewardCollected());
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
        {10, 10, 1, false, "You did it! Open the team chest.", "Open"},
        {10, 10, 1, true, "You have opened this chest", "Finished"},
        {10, 10, -1, false, "You did it! Open the team chest.", "Open"},
        {5, 10, -1, false, "Not enough stars this time", "Finished"},
    };
    for (const auto& each : cases) {
        TeamChestData data{.id = std::string("week ") + each.status, .stars = each.stars, .target = each.target};
        data.end.at = ServerTime::GetServerUTCTime() + std::chrono::hours(each.hoursLeft);
        chests.EventInfo = ClanChestEventInfo::From(data);
        if (each.collected) chests.ClanChestRewardCollected();
        PopupManager::Open(CLAN_CHEST_EVENT_POPUP);
        Run(1);
        EXPECT_EQ(Status(), each.status);
        for (const std::string panel : {"Time", "Open", "Finished"})
            EXPECT_EQ(Part("Frame/" + panel).IsActive(), panel == each.panel) << panel << ": " << each.status;
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
}

TEST_F(TeamChestEvent, StarsThatGetLostGoOutWithTheNext) {
    FoundTeam();
    Fetch();
    services.Behave("500", "/v1.0/teamchest/stars");
    TeamChest::Get().SendStars(7, [] { ADD_FAILURE() << "counted"; });
    EXPECT_TRUE(Await([] { return Saved<int>("StarsCollectedOffline") == 7; }));
    EXPECT_EQ(Saved<std::string>("ClanChestEventID").Get(), TeamChest::Get().Running()->Id);

    // They belong to this week alone.
    Clock::Sleep(std::chrono::hours(7 * 24));
    services.Behave("up");
    Fetch();
    EXPECT_EQ(Saved<int>("StarsCollectedOffline"), 0);
}

TEST_F(TeamChestEvent, IconLeadsIntoATeamOrToItsChest) {
    ComeHome();
    PopupsInOrder();
    const Ref<TeamChestIcon> icon = TeamChestIcon::Instance();
    icon->Init();
    ASSERT_TRUE(Await([icon] { return icon->Object().IsActiveSelf(); }));
    icon->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), JOIN_CLAN_OPEN_CHEST_POPUP);
    Press("Frame/Join");
    EXPECT_EQ(MainUI::Instance()->SelectedScreen(), eGameScreens::CLAN);

    FoundTeam();
    icon->ClanChestDelegate();  // the chest that is known is that of nobody
    EXPECT_TRUE(Await([] { return Top() == CLAN_CHEST_EVENT_POPUP; }));
}

}  // namespace
}  // namespace brisklane
