#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "engine/ui/InputField.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "sdk/Browser.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/TeamAnswers.h"
#include "social/teams/TeamManager.h"
#include "social/teams/popups/ClanInfoPopup.h"
#include "social/teams/screen/ClanScreen.h"
#include "tests/kit/MakersServices.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

// Against the real services; other players ask them without the game.
class TeamScreensTest : public HomeTest {
protected:
    TeamScreensTest() {
        SceneObject::Create("Answers").Add<TeamAnswers>();
        QuvoAuthenticationManager::Instance().AuthServiceInitialise();
        Finish(QuvoAuthenticationManager::Instance().LoadUserIdentity({}));
        player.PlayerName = "Zora";
        player.CurrentMatchThreeLevel = 60;
        player.UserDataBooleans.JoinClanPopupShown = true;
        player.JoinClanBonusGiven();
        for (const auto lesson : {eUnforcedFtueEvent::OnBattlePassIntro1, eUnforcedFtueEvent::OnQuestScreenVisit})
            player.UnforcedFtueEventComplete(lesson);
        ComeHome();
        PopupsInOrder();
    }
    ~TeamScreensTest() override { Device::SetOffline(false); }

    void RunUntil(const std::function<bool()>& condition) {
        for (int turn = 0; turn < 2000 && !condition(); ++turn) {
            MainQueue::WaitForOutsideWork(std::chrono::milliseconds(5));
            RunFrame();
        }
        ASSERT_TRUE(condition());
    }
    static SceneObject& On(std::string_view path) { return *ClanScreen::Instance()->Object().Find(path); }
    static bool IsSeen(std::string_view path) {
        const SceneObject* object = ClanScreen::Instance()->Object().Find(path);
        return object && object->IsActive();
    }
    void Visit() {
        MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
        MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
        Run(0.5);
    }
    void TapOn(std::string_view path) {
        Tap(On(path));
        Run(0.5);
    }
    static std::string Told() { return TextFeedbackManager::Instance()->text->TextObj().text; }
    static std::string Text(const std::string& id) { return LanguageManager::Instance().GetTextFromID(id); }

    // The id of a team as the backend lists them.
    std::string FindTeam(eClanType type) {
        std::optional<std::vector<ClanInfo>> found;
        teams.SearchTeam("", [&found](auto clans) { found = std::move(clans); });
        RunUntil([&found] { return found.has_value(); });
        return std::ranges::find(*found, type, &ClanInfo::ClanType)->ClanId;
    }
    ClanInfoPopup& OpenInfo(const std::string& id) {
        ClanInfoPopup::Open(ClanInfo(id, "Any"));
        Run(1);
        RunUntil([] { return Part("Frame/Report").IsActive(); });
        return *PopupManager::Instance()->TopPopup()->Object().Get<ClanInfoPopup>();
    }

    kit::MakersServices services;
    TeamManager& teams = TeamManager::Instance();
};

TEST_F(TeamScreensTest, TheTabShowsWhatThePlayerCanDo) {
    player.CurrentMatchThreeLevel = 19;
    Visit();
    EXPECT_EQ(On("Locked/Level").Get<Label>()->text, "Teams open at level 20");
    EXPECT_TRUE(IsSeen("Locked"));
    player.CurrentMatchThreeLevel = 20;
    Device::SetOffline(true);
    Visit();
    EXPECT_TRUE(IsSeen("Offline"));
    Device::SetOffline(false);
    RunUntil([] { return IsSeen("Main/None/List/Rows/Content/Team"); });
    EXPECT_FALSE(IsSeen("Offline"));
}

TEST_F(TeamScreensTest, AnOwnerFoundsATeamAndRemovesAMember) {
    Visit();
    RunUntil([] { return IsSeen("Main/None"); });
    TapOn("Main/None/Tabs/Create");
    InputField& name = *On("Main/None/Create/Frame/Name").Get<InputField>();
    name.SetText(" Ok ");
    TapOn("Main/None/Create/Frame/Create");
    EXPECT_EQ(Told(), Text("strClanNameAtleastThreeChar"));
    TapOn("Main/None/Create/Frame/Terms/More");
    TapOn("Main/None/Create/Frame/Terms/More");
    EXPECT_EQ(Told(), "Reach level 100 to ask for more");
    TapOn("Main/None/Create/Frame/Terms/Less");
    TapOn("Main/None/Create/Frame/Terms/Less");
    name.SetText(" Kiwis ");
    const int coins = player.CoinsCount;
    TapOn("Main/None/Create/Frame/Create");
    RunUntil([] { return IsSeen("Main/Own/Feed"); });
    EXPECT_EQ(player.CoinsCount, coins - 500);
    EXPECT_EQ(teams.MyClan()->ClanName, "Kiwis");
    EXPECT_EQ(teams.MyClan()->RequiredLevel, 0);

    const kit::PlainPlayer member;
    ASSERT_EQ(member.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
    Visit();
    RunUntil([this] { return teams.MyClan() && teams.MyClan()->Members.size() == 2; });
    TapOn("Main/Own/Tabs/Members");
    const auto row = [this](std::size_t index) -> SceneObject& {
        return On("Main/Own/Members/Rows/Content").Child(index);
    };
    EXPECT_EQ(row(0).Find("Name/Plain")->Get<Label>()->text, "Zora");
    EXPECT_EQ(row(1).Find("Name/Plain")->Get<Label>()->text, "<color='#DDDDDD'><i>Unknown</i></color>");
    Tap(row(0));
    Run(0.3);
    EXPECT_FALSE(IsSeen("Kick"));
    Tap(row(1));
    Run(0.3);
    TapOn("Kick/Button");
    Run(1);
    Press("Frame/Yes");
    RunUntil([this] { return teams.MyClan() && teams.MyClan()->Members.size() == 1; });
}

TEST_F(TeamScreensTest, OpenTeamsAreJoinedAndClosedOnesAsked) {
    const std::string closed = FindTeam(eClanType::Closed);
    ClanInfoPopup& asked = OpenInfo(closed);
    EXPECT_TRUE(Part("Frame/Apply").IsActive());
    asked.ApplyBtnDelegate();
    RunUntil([] { return Told() == Text("strSuccessfullyApplied"); });
    asked.ApplyBtnDelegate();
    RunUntil([] { return Told() == Text("strAlreadyApplied"); });
    player.CurrentMatchThreeLevel = 19;
    asked.ApplyBtnDelegate();
    EXPECT_EQ(Told(), "Teams open at level 20");
    player.CurrentMatchThreeLevel = 60;
    PopupManager::Instance()->PopFromStack();
    Run(1);

    const std::string open = FindTeam(eClanType::Open);
    ClanInfoPopup& joined = OpenInfo(open);
    joined.JoinBtnDelegate();
    RunUntil([] { return IsSeen("Main/Own/Feed"); });
    EXPECT_EQ(Team::Get().MyTeam()->Type, "Open");
    EXPECT_EQ(CustomDataManager::Instance()->GetString("MyTeamID", ""), open);
    Run(1);
    OpenInfo(closed).ApplyBtnDelegate();
    EXPECT_EQ(Told(), Text("strLeaveBeforeJoiningNew"));

    // What others wrote can't reach beyond the mail's text.
    Press("Frame/Report");
    Press("Frame/Yes");
    const std::string mail = Browser::Calls().back().ToJson();
    EXPECT_NE(mail.find("mailto:"), mail.npos);
    EXPECT_EQ(mail.find('+'), mail.npos);
}

TEST_F(TeamScreensTest, ALifeFromATeamMateIsClaimedOnce) {
    bool isReady = false;
    teams.CreateTeam("Kiwis", "clan_badge_1", "", eClanType::Open, 0, [&isReady](bool) { isReady = true; });
    RunUntil([&isReady] { return isReady; });
    const kit::PlainPlayer mate;
    ASSERT_EQ(mate.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
    teams.RequestLives([&isReady](bool asked) { isReady = !asked; });
    RunUntil([&isReady] { return !isReady; });
    Clock::MoveWallClock(std::chrono::milliseconds(1234));
    ASSERT_EQ(mate.Post("/v1.0/gifting/requests/" + BackendServiceManager::Instance().UserId() + "/help"), 200);

    LivesManager& lives = *LivesManager::Instance();
    Team::Get().Fetch([&isReady] { isReady = true; });
    RunUntil([&isReady] { return isReady; });
    ASSERT_EQ(lives.InventoryLivesCount, 1);
    int claimed = 0;
    lives.DeleteInventoryItem(mate.id, [&claimed] { ++claimed; });
    lives.DeleteInventoryItem(mate.id, [&claimed] { ++claimed; });
    RunUntil([&claimed] { return claimed > 0; });
    Run(0.2);
    EXPECT_EQ(claimed, 1);
    EXPECT_EQ(lives.InventoryLivesCount, 0);
}

}  // namespace
}  // namespace brisklane
