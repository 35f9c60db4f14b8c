#include <gmock/gmock.h>

#include "engine/draw/Label.h"
#include "game/interfaces/LiveEvents.h"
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
    // Below the level of the star tournament, whose popup would appear late.
    TeamChestEvent() { player.CurrentMatchThreeLevel = 20; }
    ClanChestEventInfo& Begin(const std::string& week, std::chrono::hours left) {
        ClanChestEventInfo& chest = chests.EventInfo.emplace();
        chest.EventWeekId = chest.EventId = week;
        chest.EventEndDateTime = ServerTime::GetServerUTCTime() + left;
        return chest;
    }
    std::string Status() const { return Part("Frame/Status").Get<Label>()->text; }

    ClanChestEventManager& chests = ClanChestEventManager::Instance();
};

TEST_F(TeamChestEvent, ChestOpensOnce) {
    ClanChestEventInfo& chest = Begin("week", std::chrono::hours(1));
    chest.CurrentStars = chest.TargetStars = 40;
    chest.RewardList = {{"Coin", 300}, {"Shovel", 1}};
    const int coins = player.CoinsCount;
    for (int opening = 0; opening < 2; ++opening) {
        PopupManager::Open(CLAN_CHEST_EVENT_POPUP);
        Run(1);
        ASSERT_EQ(Top(), CLAN_CHEST_EVENT_POPUP);
        if (Part("Frame/Open").IsActive()) Tap(Part("Frame/Open"));
        EXPECT_EQ(player.CoinsCount, coins + 300);
        Run(2);
        for (; Top() != NONE; Run(1)) PopupManager::Instance()->TopPopup()->ClosePopup(false);
    }
    EXPECT_EQ(Saved<std::string>("ClanChestRewardCollectedWeekId").Get(), "week");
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
        ClanChestEventInfo& chest = Begin(each.status, std::chrono::hours(each.hoursLeft));
        chest.CurrentStars = each.stars;
        chest.TargetStars = each.target;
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

TEST_F(TeamChestEvent, IconOpensTheChestOrAnInvitationToJoinATeam) {
    const auto end = ServerTime::GetServerUTCTime() + std::chrono::hours(1);
    const UtcTime yearOne = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
    Saved<std::int64_t>("ClanChestEventEndDT") = (end - yearOne).count();
    LoadHome();
    CloseAllPopups();
    const WeakRef<TeamChestIcon> icon = TeamChestIcon::Instance();
    icon->Init();
    ASSERT_TRUE(icon->Object().IsActiveSelf());
    icon->ClanChestDelegate();
    Run(1);
    EXPECT_EQ(Top(), JOIN_CLAN_OPEN_CHEST_POPUP);
    Press("Frame/Join");
    EXPECT_EQ(MainUI::Instance()->SelectedScreen(), eGameScreens::CLAN);

    FoundTeam();
    chests.EventInfo->EventId = "week";
    icon->ClanChestDelegate();
    EXPECT_TRUE(Await([] { return Top() == CLAN_CHEST_EVENT_POPUP; }));
}

}  // namespace
}  // namespace brisklane
