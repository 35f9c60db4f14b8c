/*
 * Operates the team screens and popups through their buttons while kit::TestClient acts as the
 * other players on the same server. A test typically opens the tab with Visit or a popup with
 * OpenInfo, presses something, lets time pass with Run, and uses Await for whatever depends on a
 * reply. SetBehaviour makes the server refuse, delay or lose replies, and Device::SetOffline cuts
 * the connection. Coins are compared before and after, because a failed or repeated request must
 * not charge or pay twice. The last test combines all of this by trying a table of buttons against
 * a table of problems.
 */
#include <gmock/gmock.h>

#include "analytics/mirror/FirebaseApplication.h"
#include "backend/session/Outbox.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/HomeScreens.h"
#include "game/lives/LivesManager.h"
#include "sdk/Browser.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/boards/LeaderboardManager.h"
#include "social/feed/ClanChatPanel.h"
#include "social/teams/TeamServices.h"
#include "social/teams/popups/ClanInfoPopup.h"
#include "social/teams/popups/EditClanInfoPopup.h"
#include "social/teams/popups/MyClanInfoPopup.h"
#include "social/teams/screen/ClanScreen.h"
#include "tests/kit/LastCall.h"
#include "tests/social/feed/TeamPlayerTest.h"

namespace brisklane {
namespace {

// Uses the real game server, to which other players send requests without a game.
class TeamScreensTest : public TeamPlayerTest {
protected:
    // The order matters: home is loaded while the player is still a beginner, and only then is the
    // level raised and posted.
    TeamScreensTest() {
        SceneObject::Create("TeamServices").Add<TeamServices>();
        player.PlayerName = "Zora";
        player.JoinClanBonusGiven();
        LoadHome();  // as a beginner, who gets no announcements
        CloseAllPopups();
        player.CurrentMatchThreeLevel = 60;
        LeaderboardManager::Instance().PostScore();  // teams require a level
        // The outbox is empty once the score has been delivered. Without this wait, a test could
        // ask for a team before the backend knows the level.
        EXPECT_TRUE(Await([] { return Outbox::Instance().Bodies(OutboxKind::Score).empty(); }));
    }
    // Runs even when an ASSERT ends a test early, so the next test doesn't start offline.
    ~TeamScreensTest() override { Device::SetOffline(false); }

    // The object must exist. Use IsRendered for objects that may be missing, since it returns
    // false for them.
    static SceneObject& On(std::string_view path) { return *ClanScreen::Instance()->Object().Find(path); }
    static bool IsRendered(std::string_view path) {
        const SceneObject* object = ClanScreen::Instance()->Object().Find(path);
        return object && object->IsActive();
    }
    // Goes through the home screen first, so that the team tab is entered anew even if it's
    // already open.
    void Visit() {
        MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
        MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
        Run(0.5);
    }
    void TapOn(std::string_view path) {
        Tap(On(path));
        Run(1);
    }
    static std::string ToastText() { return TextFeedbackManager::Instance()->text->TextObj().text; }
    static std::string Text(const std::string& id) { return LanguageManager::Instance().GetTextFromID(id); }

    // Returns the id of a team in the backend's list that isn't the player's own.
    std::string FindTeam(eClanType type) {
        // The list must contain a team of the given type besides the player's own. Without an own
        // team, the first one of that type is taken.
        const auto found = Finish(teams.SearchTeam(""));
        EXPECT_TRUE(found);
        const ClanInfo* own = teams.MyClan();
        return std::ranges::find_if(*found,
                                    [type, own](const ClanInfo& team) {
                                        return team.ClanType == type && (!own || own->ClanId != team.ClanId);
                                    })
            ->ClanId;
    }
    // Opens the popup with only an id and a placeholder name, then waits until the button for
    // reports is active. The returned reference is valid only while this popup exists.
    ClanInfoPopup& OpenInfo(const std::string& id) {
        ClanInfoPopup::Open(ClanInfo(id, "Any"));
        Run(1);
        EXPECT_TRUE(Await([] { return Part("Frame/Report").IsActive(); }));
        return *PopupManager::Instance()->TopPopup()->Object().Get<ClanInfoPopup>();
    }
};

TEST_F(TeamScreensTest, TabShowsWhatThePlayerCanDo) {
    // Level 19 is the last one without teams and level 20 the first one with them, so both sides
    // of the limit are checked.
    player.CurrentMatchThreeLevel = 19;
    Visit();
    EXPECT_EQ(On("Locked/Level").Get<Label>()->text, "Teams unlock at level 20");
    EXPECT_TRUE(IsRendered("Locked"));
    player.CurrentMatchThreeLevel = 20;
    Device::SetOffline(true);
    Visit();
    EXPECT_TRUE(IsRendered("Offline"));
    Device::SetOffline(false);
    // The test raises this event itself after changing the device's state. The open tab must react
    // to it without another visit.
    const auto& connectionChanged = NetworkConnectionListener::Instance().InternetAvailabilityChanged;
    connectionChanged(true);
    EXPECT_TRUE(Await([] { return IsRendered("Main/None/List/Rows/Content/Team"); }));
    EXPECT_FALSE(IsRendered("Offline"));
    Device::SetOffline(true);
    connectionChanged(false);
    // There is no wait here: the tab has to switch to the offline view at once.
    EXPECT_TRUE(IsRendered("Offline"));
}

TEST_F(TeamScreensTest, ReturningPlayerSeesTheChangesOfOthers) {
    FoundTeam();
    Visit();
    // If a request were still running, it could deliver the new member, and the test would pass
    // without any reload on return.
    EXPECT_TRUE(Finish(teams.GetMyTeam()));  // no request is under way any more
    const kit::TestClient mate;
    // The other player joins while the game is paused, so only a request made after the return can
    // raise the count to 2.
    World::SendPaused(true);
    EXPECT_EQ(mate.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/requests"), 200);
    World::SendPaused(false);
    EXPECT_TRUE(Await([this] { return teams.MyClan()->MemberCount == 2; }));
}

TEST_F(TeamScreensTest, BadgeDisappearsWhenThePlayerHasNoTeamAnyMore) {
    FoundTeam();
    const kit::TestClient mate;
    // The feed leaves out requests for lives from players without a name, so this player needs one
    // for the badge to appear.
    ASSERT_EQ(mate.Post("/v1.0/player", R"({"name":"Bob"})"), 200);
    ASSERT_EQ(mate.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
    ASSERT_EQ(mate.Post("/v1.0/gifting/request"), 200);
    const auto hasBadge = [] { return MainUI::Instance()->clanCountIndicator->IsActiveSelf(); };
    Visit();
    EXPECT_TRUE(Await(hasBadge));

    // Nobody has answered the other player's request at this point. The badge must disappear
    // because the team is gone, not because the request was dealt with.
    EXPECT_TRUE(Finish(teams.LeaveTeam()));
    Visit();
    EXPECT_TRUE(Await([] { return IsRendered("Main/None"); }));
    EXPECT_FALSE(hasBadge());
}

TEST_F(TeamScreensTest, OwnerFoundsATeamAndRemovesAMember) {
    Visit();
    EXPECT_TRUE(Await([] { return IsRendered("Main/None"); }));
    TapOn("Main/None/Tabs/Create");
    InputField& name = *On("Main/None/Create/Frame/Name").Get<InputField>();
    // Spaces around the name don't count, so this one has two characters and is too short.
    name.SetText(" Ok ");
    TapOn("Main/None/Create/Frame/Create");
    EXPECT_EQ(ToastText(), Text("strClanNameAtleastThreeChar"));
    TapOn("Main/None/Create/Frame/Terms/More");
    // The first press raises the required level from 0 to 50. The second would make it 100, which
    // is above the player's own level of 60, so it's refused with a message.
    TapOn("Main/None/Create/Frame/Terms/More");
    EXPECT_EQ(ToastText(), "Reach level 100 to set it higher");
    TapOn("Main/None/Create/Frame/Terms/Less");
    // The first press goes back from 50 to 0 and the second must not go below it. The founded team
    // is checked for 0 later on.
    TapOn("Main/None/Create/Frame/Terms/Less");
    name.SetText(" Kiwis ");
    const int coins = player.CoinsCount;
    TapOn("Main/None/Create/Frame/Create");
    EXPECT_TRUE(Await([] { return IsRendered("Main/Own/Feed"); }));
    EXPECT_EQ(player.CoinsCount, coins - Miscellaneous().ClanConfigsData.CreateCost);
    EXPECT_EQ(teams.MyClan()->ClanName, "Kiwis");
    EXPECT_EQ(teams.MyClan()->RequiredLevel, 0);

    TapOn("Main/Own/Tabs/Members");
    TapOn("Main/Own/Members/Head/Info");
    Press("Frame/Owner/Edit");
    // The button switches between open and closed, and "More" raises the required level to 50.
    // Both values are read back from the popup afterwards.
    Press("Frame/Terms/Type");
    Press("Frame/Terms/More");
    Press("Frame/Save");
    EXPECT_TRUE(Await([this] { return teams.MyClan()->ClanType == eClanType::Closed; }));
    TapOn("Main/Own/Members/Head/Info");
    EXPECT_EQ(Part("Frame/Facts/Type/Value").Get<Label>()->text, "Closed");
    EXPECT_EQ(Part("Frame/Facts/Level/Value").Get<Label>()->text, "50");
    Press("Frame/Owner/Edit");
    // The team is opened again and its level lowered, so that the other player can join directly
    // below.
    Press("Frame/Terms/Type");
    Press("Frame/Terms/Less");
    Press("Frame/Save");
    EXPECT_TRUE(Await([this] { return teams.MyClan()->ClanType == eClanType::Open; }));

    // This player never gets a name, which is why the row shows the text for an unknown one.
    const kit::TestClient member;
    ASSERT_EQ(member.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
    Visit();
    EXPECT_TRUE(Await([this] { return teams.MyClan() && teams.MyClan()->Members.size() == 2; }));
    TapOn("Main/Own/Tabs/Members");
    const auto row = [this](std::size_t index) -> SceneObject& {
        return On("Main/Own/Members/Rows/Content").Child(index);
    };
    EXPECT_EQ(row(0).Find("Name/Plain")->Get<Label>()->text, "Zora");
    EXPECT_EQ(row(1).Find("Name/Plain")->Get<Label>()->text, "<color='#DDDDDD'><i>Unknown</i></color>");
    Tap(row(0));
    Run(0.3);
    // The player's own row must not offer to remove the player.
    EXPECT_FALSE(IsRendered("Kick"));
    Tap(row(1));
    Run(0.3);
    TapOn("Kick/Button");
    Run(1);
    // The backend removes the member, but its reply never arrives. The list must still end up with
    // one member.
    services.SetBehaviour("lost", "/v1.0/teams/" + teams.MyClan()->ClanId + "/members/" + member.id);
    Press("Frame/Yes");
    EXPECT_TRUE(Await([this] { return teams.MyClan() && teams.MyClan()->Members.size() == 1; }));
}

TEST_F(TeamScreensTest, PlayersJoinOpenTeamsAndApplyToClosedOnes) {
    const std::string closed = FindTeam(eClanType::Closed);
    ClanInfoPopup& asked = OpenInfo(closed);
    EXPECT_TRUE(Part("Frame/Apply").IsActive());
    asked.ApplyBtnDelegate();
    EXPECT_TRUE(Await([] { return ToastText() == Text("strSuccessfullyApplied"); }));
    // The second application to the same team is recognized as a repetition and gets a different
    // message.
    asked.ApplyBtnDelegate();
    EXPECT_TRUE(Await([] { return ToastText() == Text("strAlreadyApplied"); }));
    // The level is checked again on each press, even though the popup was opened when the level
    // was high enough.
    player.CurrentMatchThreeLevel = 19;
    asked.ApplyBtnDelegate();
    EXPECT_EQ(ToastText(), "Teams unlock at level 20");
    player.CurrentMatchThreeLevel = 60;
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);

    const std::string open = FindTeam(eClanType::Open);
    ClanInfoPopup& joined = OpenInfo(open);
    joined.JoinBtnDelegate();
    EXPECT_TRUE(Await([] { return IsRendered("Main/Own/Feed"); }));
    EXPECT_TRUE(Team::Get().IsMember());
    EXPECT_EQ(CustomDataManager::Instance()->GetString("MyTeamID", ""), open);
    Run(1);
    OpenInfo(closed).ApplyBtnDelegate();
    // The message must be there immediately: a member can't apply to a closed team, and no reply
    // is awaited.
    EXPECT_EQ(ToastText(), Text("strLeaveBeforeJoiningNew"));

    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    // The player now has a team, so FindTeam skips it and returns a different one.
    const std::string other = FindTeam(eClanType::Open);
    OpenInfo(other).JoinBtnDelegate();
    Run(1);
    // For an open team, the player is asked first. Agreeing leaves the old team and joins the new
    // one in a single step.
    Press("Frame/Yes");
    EXPECT_TRUE(Await([this, &other] { return teams.MyClan() && teams.MyClan()->ClanId == other; }));
    EXPECT_TRUE(Await([] { return IsRendered("Main/Own/Feed"); }));

    // Texts written by other players must be escaped in the mail's link.
    OpenInfo(closed);
    Press("Frame/Report");
    Press("Frame/Yes");
    const std::string mail = kit::LastCall().ToJson();
    EXPECT_NE(mail.find("mailto:"), mail.npos);
    // In a mailto link, a plus sign stays a plus sign, so spaces must be written as %20.
    EXPECT_EQ(mail.find('+'), mail.npos);
}

TEST_F(TeamScreensTest, ClosingATeamBeforeItHasLoadedShowsNoError) {
    const std::string id = FindTeam(eClanType::Open);
    // The delay keeps the popup's request under way until after the popup has been closed.
    services.SetBehaviour("slow:2", "/v1.0/teams/" + id);
    ClanInfoPopup::Open(ClanInfo(id, "Any"));
    Run(0.5);
    ASSERT_EQ(Top(), eGamePopups::CLAN_INFO_POPUP);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    // The reply to the popup arrives before this one.
    EXPECT_TRUE(Finish(teams.GetTeam(id)));
    // The failed or outdated reply of a closed popup must not put an error on whatever screen is
    // shown now.
    EXPECT_NE(ToastText(), Text("strNoLBMsg"));
}

TEST_F(TeamScreensTest, DeletedTeamShowsAMessage) {
    const kit::TestClient founder;
    ASSERT_EQ(founder.Post("/v1.0/teams", R"({"name":"Short-lived","public":true})"), 200);
    // The team is looked up before it's deleted. The popup is thus opened from an entry that was
    // correct when the list was loaded.
    const auto listed = Finish(teams.SearchTeam("Short-lived"));
    ASSERT_TRUE(listed);
    const std::string id = listed->front().ClanId;
    ASSERT_EQ(founder.Request("DELETE", "/v1.0/teams/users/" + founder.id + "/teams/" + id).Status, 200);
    ClanInfoPopup::Open(listed->front());
    EXPECT_TRUE(Await([] { return ToastText() == Text("strTeamIsGone"); }));
    Run(1);
    // The popup must close by itself, as there is nothing left to show.
    EXPECT_EQ(Top(), eGamePopups::NONE);
}

TEST_F(TeamScreensTest, BackendDecidesAboutTheTeamAfterALostReply) {
    const std::string open = FindTeam(eClanType::Open);
    ClanInfoPopup& joined = OpenInfo(open);
    // The backend accepts the player, but the game gets no reply. It has to find out from the
    // backend that the player is now a member.
    services.SetBehaviour("lost", "/v1.0/teams/" + open + "/requests");
    joined.JoinBtnDelegate();
    EXPECT_TRUE(Await([] { return IsRendered("Main/Own/Feed"); }));

    services.SetBehaviour("lost", "/v1.0/teams/users/" + Account().UserId() + "/teams/" + open);
    // The same holds for leaving: without a reply, the call still reports success, because the
    // player is no longer in the team.
    EXPECT_TRUE(Finish(teams.LeaveTeam()));
}

TEST_F(TeamScreensTest, PlayerPaysOnlyForATeamThatExists) {
    const int coins = player.CoinsCount;
    Visit();
    EXPECT_TRUE(Await([] { return IsRendered("Main/None"); }));
    // With "500" no team is created, while with "lost" it is created and only the reply is
    // missing. The case without a team must come first, because it leaves the player as the second
    // case needs them: with all coins and no team.
    for (const bool exists : {false, true}) {
        services.SetBehaviour(exists ? "lost" : "500", "/v1.0/teams");
        for (const int price : {500, 500, 600}) {
            // A new charge replaces the pending one instead of adding to it. After 500, 500 and
            // 600, the player has paid 600 and not 1600.
            ASSERT_TRUE(teams.Fee.Charge(price));
            EXPECT_FALSE(Finish(teams.CreateTeam("Kiwis", "", "", eClanType::Open, 0)));
            EXPECT_EQ(player.CoinsCount, coins - price) << "the outcome is still unknown";
        }
        // As soon as the server replies again, the open charge must be settled without any action
        // by the player.
        services.SetBehaviour("up");
        EXPECT_TRUE(Await([this] { return !teams.Fee.IsCharged(); }, 1)) << "settled without another attempt";
        EXPECT_EQ(teams.MyClan() != nullptr, exists);
        // If the team doesn't exist, the last charge is paid back; if it does, only the 600 are
        // gone.
        EXPECT_EQ(player.CoinsCount, exists ? coins - 600 : coins);
        EXPECT_TRUE(Await([exists] { return IsRendered(exists ? "Main/Own" : "Main/None"); }));
    }
}

TEST_F(TeamScreensTest, JoiningAnotherTeamRefundsTheFoundingFee) {
    const int coins = player.CoinsCount;
    const std::string other = FindTeam(eClanType::Open);
    services.SetBehaviour("500", "/v1.0/teams");
    ASSERT_TRUE(teams.Fee.Charge(500));
    // After the server error it's unknown whether the team exists, so the fee stays charged for
    // now.
    EXPECT_FALSE(Finish(teams.CreateTeam("Kiwis", "", "", eClanType::Open, 0)));
    services.SetBehaviour("up");
    EXPECT_TRUE(Finish(teams.JoinTeamRequest(other)).isAccepted);
    // The backend now names a team that the player has joined and not founded. This settles the
    // open question, and the 500 coins come back.
    EXPECT_TRUE(Finish(teams.GetMyTeam()));
    EXPECT_EQ(player.CoinsCount, coins);
}

TEST_F(TeamScreensTest, ReportsNameTheTeamThatThePlayerLeads) {
    FirebaseApplication::Init();
    Run(1);
    FoundTeam();
    // Drops everything reported so far, so that the text below contains only calls made from the
    // fetch onwards.
    Simulation::ForgetCalls();
    Finish(TeamNews::Get().Fetch());
    std::string reported;
    // The calls are joined into one text, because it doesn't matter which of them carries which
    // property.
    for (const Simulation::Call& call : Simulation::Calls()) reported += call.ToJson();
    EXPECT_THAT(reported, testing::HasSubstr(R"("name":"team_name","value":"Alpha")"));
    EXPECT_THAT(reported, testing::HasSubstr(R"("name":"member_type","value":"Leader")"));
}

TEST_F(TeamScreensTest, LifeFromATeamMemberIsClaimedOnce) {
    FoundTeam();
    const kit::TestClient mate;
    ASSERT_EQ(mate.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
    EXPECT_TRUE(Finish(teams.RequestLives()));
    Clock::MoveWallClock(std::chrono::milliseconds(1234));
    ASSERT_EQ(mate.Post("/v1.0/gifting/requests/" + Account().UserId() + "/help"), 200);

    LivesManager& lives = Lives();
    Finish(Team::Get().Fetch());
    ASSERT_EQ(lives.InventoryLivesCount, 1);
    int claimed = 0;
    // Both calls are made before any reply can arrive. Only one of them may report success,
    // although they concern the same gift.
    lives.DeleteInventoryItem(mate.id, [&claimed] { ++claimed; });
    lives.DeleteInventoryItem(mate.id, [&claimed] { ++claimed; });
    EXPECT_TRUE(Await([&claimed] { return claimed > 0; }));
    // Leaves time for a second callback, which would otherwise come after the check and go
    // unnoticed.
    Run(0.2);
    EXPECT_EQ(claimed, 1);
    // Loading the team again must not bring the claimed life back.
    Finish(Team::Get().Fetch());
    EXPECT_EQ(lives.InventoryLivesCount, 0);
}

// After any connection problem, the same button must work again, and must not cost or pay anything twice.
TEST_F(TeamScreensTest, EveryButtonWorksAgainAfterEveryProblem) {
    waitsForOutsideWork = true;  // otherwise, requests time out on a busy machine
    kit::TestClient mate;
    ASSERT_EQ(mate.Post("/v1.0/player", R"({"name":"Bob","countryCode":"de"})"), 200);
    const std::string other = FindTeam(eClanType::Open);
    const int fee = Miscellaneous().ClanConfigsData.CreateCost;
    const int thanks = Miscellaneous().ClanConfigsData.LivesHelpReward;

    const auto load = [this] { Finish(teams.GetMyTeam()); };
    // Loads first, because the previous problem may have left the game with an outdated view of
    // its team.
    const auto leave = [this, load] {
        load();
        if (teams.MyClan()) EXPECT_TRUE(Finish(teams.LeaveTeam()));
    };
    // Founds a new team each time, so that the player is its owner and Bob its only other member.
    // His token is renewed because some cases below let five hours pass at once.
    const auto leadWithMate = [this, &mate, leave, load] {
        leave();
        FoundTeam();
        mate.RenewToken();
        EXPECT_EQ(mate.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/join"), 200);
        load();
    };
    const auto openTab = [this](std::string_view tab) {
        Visit();
        EXPECT_TRUE(Await([] { return IsRendered("Main/Own") || IsRendered("Main/None"); }));
        TapOn(tab);
    };
    // Looked up anew on each call, since the scene may have been replaced in between.
    const auto feed = [] { return ClanScreen::Instance()->Object().GetInChildren<ClanChatPanel>(); };
    // Returns the first active help button in the feed, or null if no row offers one.
    const auto helpButton = [feed]() -> const SceneObject* {
        for (const auto& row : feed()->chatListContents->Children())
            if (const SceneObject* help = row->Find("Help"); help && help->IsActive()) return help;
        return nullptr;
    };
    // The balance right before the button is used. The case that sends a life compares against it
    // to see whether its reward has arrived.
    int coins = 0;
    const struct {
        const char* name;
        std::function<void()> prepare;  // prepares the team and the player
        std::function<void()> open;     // opens the screen with the button
        std::function<void()> press;
        std::function<bool()> isDone;
        // The change in coins that one complete success causes: negative for a fee, positive for a
        // reward and 0 otherwise.
        int paid = 0;
    } buttons[] = {
        {"refresh the list of teams", leave, [&] { openTab("Main/None/Tabs/List"); },
         [&] { TapOn("Main/None/List/Refresh"); }, [] { return IsRendered("Main/None/List/Rows/Content/Team"); }},
        {"found a team", leave,
         [&] {
             openTab("Main/None/Tabs/Create");
             On("Main/None/Create/Frame/Name").Get<InputField>()->SetText("Kiwis");
         },
         [&] { TapOn("Main/None/Create/Frame/Create"); }, [&] { return teams.MyClan() != nullptr; }, -fee},
        {"join a team", leave, [&] { OpenInfo(other); }, [&] { Press("Frame/Join"); },
         [&] { return teams.MyClan() != nullptr; }},
        {"leave the team", leadWithMate, [&] { MyClanInfoPopup::Open(*teams.MyClan()); },
         [&] {
             Press("Frame/Owner/Leave");
             Press("Frame/Yes");
         },
         [&] { return !teams.MyClan(); }},
        {"edit the team", leadWithMate,
         [&] {
             EditClanInfoPopup::Open(*teams.MyClan());
             Run(1);
             Part("Frame/Motto").Get<InputField>()->SetText("Come in");
         },
         [&] { Press("Frame/Save"); }, [&] { return teams.MyClan()->ClanDesc == "Come in"; }},
        {"remove a member", leadWithMate, [&] { openTab("Main/Own/Tabs/Members"); },
         [&] {
             // The owner is in row 0, so row 1 is Bob.
             Tap(On("Main/Own/Members/Rows/Content").Child(1));
             Run(0.3);
             TapOn("Kick/Button");
             Run(1);
             Press("Frame/Yes");
         },
         [&] { return teams.MyClan()->Members.size() == 1; }},
        {"ask for lives",
         [&] {
             // Lives can be requested only after a waiting time, which these five hours are meant
             // to cover. Without them, a request from an earlier round could still block this one.
             Clock::SimulateSleep(std::chrono::hours(5));
             leadWithMate();
         },
         [&] { openTab("Main/Own/Tabs/Feed"); }, [&] { Tap(*feed()->askLivesBtn); },
         [&] { return teams.MyClan()->NextAskLivesTime > Clock::UtcNow(); }},
        {"send a life",
         [&] {
             Clock::SimulateSleep(std::chrono::hours(5));
             leadWithMate();
             // Bob must ask for a life first; otherwise the feed has no help button to press.
             EXPECT_EQ(mate.Post("/v1.0/gifting/request"), 200);
         },
         [&] {
             openTab("Main/Own/Tabs/Feed");
             ASSERT_TRUE(Await([&] { return helpButton() != nullptr; }));
         },
         [&] {
             // The button may be gone if the life has been sent in the meantime.
             if (const SceneObject* help = helpButton()) Tap(*help);
             Run(0.5);
         },
         [&] { return player.CoinsCount != coins; }, thanks},
    };
    const struct {
        const char* name;
        std::function<void()> begin;
        // By default, the player stays where they are. Two of the problems use this step to move
        // away while the request is still running.
        std::function<void()> leave = [] {};
    } troubles[] = {
        {"no connection", [] { Device::SetOffline(true); }},
        {"refused", [this] { services.SetBehaviour("403", "/v1.0"); }},
        {"late", [this] { services.SetBehaviour("slow", "/v1.0"); }},
        {"lost reply", [this] { services.SetBehaviour("lost", "/v1.0"); }},
        {"screen closed before the reply", [this] { services.SetBehaviour("slow", "/v1.0"); },
         [] { MainUI::Instance()->RiderctToScreen(eGameScreens::HOME); }},
        {"scene replaced before the reply", [this] { services.SetBehaviour("slow", "/v1.0"); }, [this] { LoadHome(); }},
    };
    for (const auto& button : buttons)
        for (const auto& trouble : troubles) {
            // Names the button and the problem in the message of every failed check in this round.
            SCOPED_TRACE(fmt::format("{}: {}", button.name, trouble.name));
            // Every round starts with the same amount, so earlier fees can't leave the player
            // unable to pay.
            player.CoinsCount = 2000;
            button.prepare();
            // Read after the preparation, so that coins gained or spent there don't count as the
            // button's own.
            coins = player.CoinsCount;
            button.open();
            Run(1);
            // The problem starts only when the screen is ready, so it affects the button and not
            // the loading before it.
            trouble.begin();
            button.press();
            trouble.leave();
            Run(4);
            // Ends the problem whatever it was. Both lines run each time, and the one that doesn't
            // apply changes nothing.
            Device::SetOffline(false);
            services.SetBehaviour("up", "/v1.0");
            PopupManager::Instance()->PopAllFromStack();
            Run(1);
            // Brings the game in line with what the backend has really done, for instance after a
            // lost reply.
            load();
            // Some actions finish by themselves, with the second attempt at the latest.
            for (int second = 0; second < 100 && !button.isDone(); ++second) RunFrame(1);
            // This is the player's second attempt. It's made only if the first one had no effect,
            // as pressing again after a success would be a new action.
            if (!button.isDone()) {
                button.open();
                Run(1);
                if (!button.isDone()) button.press();  // a late reply may have arrived
            }
            EXPECT_TRUE(Await(button.isDone, 0.5));
            CloseAllPopups();
            // The exact balance shows that two attempts cost as much as one: founding a team must
            // leave the starting amount minus one fee, even if the button was pressed twice.
            EXPECT_EQ(player.CoinsCount, coins + button.paid);
        }
}

}  // namespace
}  // namespace brisklane
