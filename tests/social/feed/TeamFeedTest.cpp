/*
 * Plays the team feed against the game server, with the signed-in player Ann as founder of the
 * team and separate clients as other members. In a typical test a member posts something over
 * HTTP, Load() fetches the team, and the test finds the resulting rows by name and clicks their
 * controls. OpenFeed() must come before rows are looked up, and an open panel gets new data
 * through Load() and then UpdatePanel(). Replies arrive while frames run, so tests poll for them
 * with Await().
 */
#include <array>
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/draw/Label.h"
#include "engine/ui/Button.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/news/InboxPopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "server/framework/Fields.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChatPanel.h"
#include "social/feed/FeedRow.h"
#include "social/feed/TeamChatOptions.h"
#include "social/teams/TeamServices.h"
#include "tests/kit/SavedProfiles.h"
#include "tests/social/feed/TeamPlayerTest.h"

namespace brisklane {
namespace {

using server::Fields;

// The player has founded a team on the real game server. Another member sends requests without a game.
class TeamFeed : public TeamPlayerTest {
protected:
    // The join bonus is marked as given before the team exists, so its coins don't disturb the
    // tests that compare CoinsCount. JoiningTheFirstTeamPaysOnce takes the mark back.
    TeamFeed() {
        player.PlayerName = "Ann";
        player.JoinClanBonusGiven();
        SceneObject::Create("TeamServices").Add<TeamServices>();
        FoundTeam();
        mate = std::make_unique<kit::TestClient>();
        Introduce(*mate, "Bob");
    }
    // The name goes into the JSON text unescaped, so it must not contain quotes or backslashes.
    static void Introduce(const kit::TestClient& other, const std::string& name) {
        EXPECT_EQ(other.Post("/v1.0/player", "{\"name\":\"" + name + "\",\"countryCode\":\"de\"}"), 200);
    }
    // With the open team from FoundTeam() this makes Bob a member at once. After EditTeam() has
    // closed the team, the same call leaves a request for the owner to answer.
    void MateJoins() { EXPECT_EQ(mate->Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/requests"), 200); }

    // Opens the feed as on the team's screen.
    void OpenFeed() {
        // The home screen comes first because the panel is placed below MainUI's object. The team
        // is fetched before the panel is made, so that its first rows have data.
        LoadHome();
        Run(1);
        Load();
        feed = CreateFromTemplate("team_feed/panel", &MainUI::Instance()->Object())->Get<ClanChatPanel>();
        Run(0.5);
    }
    void Load() { Finish(teams.GetMyTeam()); }
    // Gives the first direct child with this name, or null. Requests of one kind share a name, so
    // the second is found only after the first has left the list.
    SceneObject* Row(const std::string& name) {
        for (const auto& row : feed->chatListContents->Children())
            if (row->name == name) return row.get();
        return nullptr;
    }
    bool AwaitRow(const std::string& row) {
        return Await([this, row] { return Row(row) != nullptr; });
    }
    static std::string TextOf(const SceneObject& row, std::string_view path) {
        return row.Find(path)->Get<Label>()->text;
    }
    // Clicks the control directly instead of tapping a point, so the result doesn't depend on what
    // covers it on the screen.
    static void Press(const SceneObject& row, std::string_view path) { row.Find(path)->Get<Control>()->Click(); }
    Fields Gifting() const { return Fields(*mate->Get("/v1.0/teams/user").As<Value::Map>()).Map("gifting"); }

    const ClanConfigs& rules = Miscellaneous().ClanConfigsData;
    std::unique_ptr<kit::TestClient> mate;
    WeakRef<ClanChatPanel> feed;
};

TEST_F(TeamFeed, PlayerSendsALifeToAMember) {
    MateJoins();
    EXPECT_EQ(mate->Post("/v1.0/gifting/request"), 200);
    OpenFeed();
    ASSERT_TRUE(AwaitRow("LifeRequest"));
    const SceneObject* request = Row("LifeRequest");
    EXPECT_EQ(TextOf(*request, "Name/Plain"), "Bob");
    EXPECT_EQ(TextOf(*request, "Bar/Count"), "0/5");
    EXPECT_EQ(TeamNews::Get().NotificationCount(), 1);

    const int coins = player.CoinsCount;
    // No frame runs between this click and the next two checks, so the button has to disappear
    // within the click itself, without waiting for the server.
    Press(*request, "Help");
    EXPECT_FALSE(request->Find("Help")->IsActive());
    EXPECT_EQ(player.CoinsCount, coins);  // unchanged until the life has arrived
    EXPECT_TRUE(Await([&] { return TextOf(*request, "Bar/Count") == "1/5"; }));
    EXPECT_EQ(player.CoinsCount, coins + rules.LivesHelpReward);
    EXPECT_EQ(TeamNews::Get().NotificationCount(), 0);
    const Fields gift(*Gifting().List("gifters").at(0).As<Value::Map>());
    EXPECT_EQ(gift.Text("id"), Account().UserId());
    EXPECT_EQ(TextOf(*request, "Thanks"), Format("+{0}", rules.LivesHelpReward));
    feed->Object().SetActive(false);  // as when the player changes screens
    feed->Object().SetActive(true);
    EXPECT_EQ(TextOf(*request, "Thanks"), "");

    // Some hours later, the same row shows a new request.
    Clock::SimulateSleep(std::chrono::hours(5));
    mate->RenewToken();
    EXPECT_EQ(mate->Post("/v1.0/gifting/request"), 200);
    Load();
    feed->UpdatePanel();
    // The pointer still leads to the row from before the reload, so the feed has to reuse that
    // object.
    EXPECT_TRUE(Await([request] { return request->Find("Help")->IsActive(); }));
}

TEST_F(TeamFeed, DelayedLifeIsNotRequestedAgain) {
    MateJoins();
    EXPECT_EQ(mate->Post("/v1.0/gifting/request"), 200);
    OpenFeed();
    ASSERT_TRUE(AwaitRow("LifeRequest"));
    const int coins = player.CoinsCount;
    services.SetBehaviour("500", "/v1.0/gifting/requests");
    Press(*Row("LifeRequest"), "Help");
    EXPECT_TRUE(Await([this] { return TextOf(*Row("LifeRequest"), "Bar/Count") == "1/5"; }));
    EXPECT_EQ(player.CoinsCount, coins);
    services.SetBehaviour("up");
    Run(31);  // until the next attempt
    EXPECT_TRUE(Await([&] { return player.CoinsCount > coins; }));
    // The test has not fetched the team since the gift, so the panel may still hold the request
    // without it. Help must stay hidden all the same.
    feed->UpdatePanel();
    waitsForOutsideWork = true;
    Run(0.5);
    EXPECT_FALSE(Row("LifeRequest")->Find("Help")->IsActive());
}

TEST_F(TeamFeed, MemberSendsALifeToThePlayer) {
    MateJoins();
    OpenFeed();
    EXPECT_FALSE(Row("LifeRequest"));
    // The call for lives is disturbed, yet Ann's row has to appear. Bob's help further down is
    // accepted, so the request must have reached the server too.
    services.SetBehaviour("lost", "/v1.0/gifting/request");
    feed->askLivesBtn->Get<Button>()->Click();
    EXPECT_FALSE(feed->askLivesBtn->IsActive());
    ASSERT_TRUE(AwaitRow("LifeRequest"));
    services.SetBehaviour("up");
    EXPECT_EQ(TextOf(*Row("LifeRequest"), "Name/Plain"), "Ann");
    EXPECT_FALSE(Row("LifeRequest")->Find("Help")->IsActive());

    EXPECT_EQ(mate->Post("/v1.0/gifting/requests/" + Account().UserId() + "/help"), 200);
    Load();
    feed->UpdatePanel();
    EXPECT_TRUE(Await([this] { return TextOf(*Row("LifeRequest"), "Bar/Count") == "1/5"; }));
    EXPECT_FALSE(feed->askLivesBtn->IsActive());  // not again for some hours

    // The life waits in the inbox, which opens the popup to claim it, even if the player has left the team.
    Finish(teams.LeaveTeam());
    Lives().LoadLivesInventory({});  // as after a new start
    Load();
    CloseAllPopups();
    // Using up a life gives the claimed one a visible effect: with 5 lives at first, left is 4 and
    // the claim must bring 5.
    player.DeductLive();
    const int left = player.Lives.LivesCount;
    InboxPopup::Instance()->Open();
    for (const char* way : {"LivesTab", "Lives/Claim"}) Press(*InboxPopup::Instance()->basePanel, way);
    ASSERT_TRUE(
        Await([] { return Top() == eGamePopups::LIVES_REFILL && Part("Frame/Gifts/Content").ChildCount() > 0; }));
    Run(1);
    const kit::SavedProfiles saves;
    Press(Part("Frame/Gifts/Content"), "Gift/Take");
    EXPECT_TRUE(Await([&] { return player.Lives.LivesCount == left + 1; }));
    for (const DataContainer& saved : saves.all) {  // the game may be killed after any of them
        // The stored claim and the number of lives must change in the same save. With left as 4, a
        // profile holds either an open claim and 4 lives, or no claim and 5. No claim with 4 would
        // lose the life, and an open claim with 5 could give it twice.
        const bool isTaken = saved.GetValue("UnsettledLifeClaims")->empty();
        EXPECT_EQ(saved.GetValue("LivesCount"), std::to_string(isTaken ? left + 1 : left));
    }
    // A single save would mean that the claim was not written down before its result.
    EXPECT_GT(saves.all.size(), 1u);
    Load();
    EXPECT_TRUE(Lives().LivesInventoryList().empty());
}

TEST_F(TeamFeed, OwnerAcceptsAndRejectsPlayers) {
    Finish(teams.EditTeam("", eClanType::Closed, 0));
    MateJoins();
    const kit::TestClient other;
    Introduce(other, "Eve");
    EXPECT_EQ(other.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/requests"), 200);
    OpenFeed();
    ASSERT_TRUE(AwaitRow("JoinRequest"));
    Press(*Row("JoinRequest"), "Yes");
    EXPECT_TRUE(Await([this] { return teams.MyClan()->MemberCount == 2; }));
    ASSERT_TRUE(AwaitRow("JoinRequest"));  // the second request
    Press(*Row("JoinRequest"), "No");
    // The rejected row disappears within the click. The count after the next Load() shows that the
    // player stayed out: 2 stands for Ann and the accepted player.
    EXPECT_FALSE(Row("JoinRequest"));
    Load();
    EXPECT_EQ(teams.MyClan()->MemberCount, 2);
}

TEST_F(TeamFeed, PlayerLearnsWhyARequestFails) {
    const auto toast = [] { return TextFeedbackManager::Instance()->text->Object().Get<Label>()->text; };
    const auto expectToast = [&](const std::string& text) {
        // The text after << is evaluated only when the check fails, so it reports the toast seen
        // after the wait.
        EXPECT_TRUE(Await([&] { return toast() == text; })) << toast() << " instead of " << text;
    };
    Finish(teams.EditTeam("", eClanType::Closed, 0));
    MateJoins();
    OpenFeed();
    ASSERT_TRUE(AwaitRow("JoinRequest"));
    Finish(teams.EditTeam("", eClanType::Closed, 50));
    // Just one reply is 401. The toast below gives the reason from a later reply, so the game has
    // to repeat the call without bothering the player.
    services.SetBehaviour("once:401", "/v1.0/teams/" + teams.MyClan()->ClanId + "/requests");  // an expired token
    Press(*Row("JoinRequest"), "Yes");
    expectToast("Players need level 50 to join your team");
    ASSERT_TRUE(AwaitRow("JoinRequest")) << "the player is still waiting";
    mate->Post("/v1.0/gdpr/delete", R"({"aaid":""})");
    Press(*Row("JoinRequest"), "Yes");
    expectToast("This request no longer exists");

    // Others are faster.
    Finish(teams.EditTeam("", eClanType::Open, 0));
    // One of the six asks, and the others, at indexes 1 to 5, fill the bar of 5. The test doesn't
    // load the team after their gifts, so Ann can still press Help.
    const std::array<kit::TestClient, 6> mates;
    for (const kit::TestClient& each : mates) {
        Introduce(each, "Eve");
        EXPECT_EQ(each.Post("/v1.0/teams/" + teams.MyClan()->ClanId + "/requests"), 200);
    }
    EXPECT_EQ(mates[0].Post("/v1.0/gifting/request"), 200);
    Load();
    feed->UpdatePanel();
    ASSERT_TRUE(AwaitRow("LifeRequest"));
    for (std::size_t giver = 1; giver < mates.size(); ++giver)
        EXPECT_EQ(mates[giver].Post("/v1.0/gifting/requests/" + mates[0].id + "/help"), 200);
    Press(*Row("LifeRequest"), "Help");
    expectToast("Others have already helped");
    EXPECT_TRUE(Await([this] { return TextOf(*Row("LifeRequest"), "Bar/Count") == "5/5"; }));
}

TEST_F(TeamFeed, SeasonPassGiftIsClaimedOnce) {
    MateJoins();
    EXPECT_EQ(mate->Post("/v1.0/battlepass", R"({"transactionId":"t1"})"), 200);
    OpenFeed();
    ASSERT_TRUE(AwaitRow("PassGift"));
    const GenericRewardData reward = BattlePassManager::Instance().ConfigData().TeamMemberReward;
    const int coins = player.CoinsCount;
    const SceneObject& gift = *Row("PassGift");
    Press(gift, "Claim");
    // No frame runs between the clicks, so the gift has to be marked as claimed within the first
    // one, before a reply arrives.
    Press(gift, "Claim");
    EXPECT_EQ(player.CoinsCount, coins + reward.CoinReward);
    EXPECT_EQ(MainUI::Instance()->SelectedScreen(), eGameScreens::HOME);
    Load();
    feed->UpdatePanel();
    EXPECT_TRUE(Await([this] { return !Row("PassGift"); }));
    EXPECT_TRUE(Row("PassActive"));
}

TEST_F(TeamFeed, JoiningTheFirstTeamPaysOnce) {
    // Undoes the mark from the constructor. The team exists already, so the bonus is due when the
    // game fetches it in OpenFeed().
    player.UserDataBooleans.JoinClanBonusGiven = false;
    const int coins = player.CoinsCount, bonus = rules.JoinBonus;
    const auto isPromised = [this] {
        PopupManager::Open(eGamePopups::JOIN_CLAN_POPUP, {}, {.forceOpen = true});
        Run(1);
        const bool isShown = Part("Frame/Bonus").IsActive();
        CloseAllPopups();
        return isShown;
    };
    EXPECT_TRUE(isPromised());
    OpenFeed();
    EXPECT_TRUE(Await([this] { return player.UserDataBooleans.JoinClanBonusGiven.Get(); }));
    EXPECT_EQ(player.CoinsCount, coins + bonus) << "paid before the popup appears";
    MateJoins();
    EXPECT_EQ(mate->Post("/v1.0/gifting/request"), 200);
    Load();
    feed->UpdatePanel();
    ASSERT_TRUE(AwaitRow("LifeRequest")) << "the second reply has arrived";
    EXPECT_EQ(player.CoinsCount, coins + bonus);
    EXPECT_FALSE(isPromised());
}

TEST_F(TeamFeed, MessagesShowTextsAndStickers) {
    OpenFeed();
    const auto show = [this](const char* row, eClanMessageType type, const std::string& message) -> SceneObject& {
        ChatMessageInfo entry(JoinRequestData{.id = "x", .name = "<b>Bob</b>"});
        entry.MessageType = type;
        entry.Message = message;
        // 90 seconds are 1.5 minutes, which the row shows as 2m rather than cutting it to 1m.
        entry.SendTime = Clock::UtcNow() - std::chrono::seconds(90);
        SceneObject& made = *CreateFromTemplate(std::string("team_feed/") + row, feed->chatListContents.Get());
        made.Get<FeedRow>()->FillDetail(entry, *feed);
        RunFrames(2);
        return made;
    };
    using enum eClanMessageType;
    const SceneObject& text = show("message", TextMsg, "One\ntwo\nthree");
    EXPECT_EQ(TextOf(text, "Card/Text"), "One\ntwo\nthree");
    EXPECT_EQ(TextOf(text, "Card/Age"), "2m ago");
    EXPECT_EQ(text.GetRect().size.y, 220);
    const SceneObject& sticker = show("own_message", TextMsg, "#hello");
    EXPECT_TRUE(sticker.Find("Card/Sticker")->IsActive());
    EXPECT_EQ(TextOf(sticker, "Card/Text"), "");
    // A text with # that matches no sticker appears as it was typed, even if it looks like a path.
    for (const std::string unknown : {"#nothing", "#../../ui/coin"})
        EXPECT_EQ(TextOf(show("message", TextMsg, unknown), "Card/Text"), unknown);
    EXPECT_EQ(TextOf(show("joined_left", LeftClan, ""), "bg/JoinLeaveClanMessage"), "<b>Bob</b> left the team");
    // The parts are separated by #. Here a and b are not shown, and Eve becomes the name in the
    // sentence.
    EXPECT_EQ(TextOf(show("announcement", Announcement, "#a#b#Eve"), "Back/Text"), "Eve now leads the team");
}

TEST_F(TeamFeed, FeedMakesRoomForStickersAndTheKeyboard) {
    OpenFeed();
    TeamChatOptions& options = *feed->options;
    const float height = options.chatRectTrans->LocalRect().size.y;
    options.ToggleStickersMenu();
    options.ToggleStickersMenu();  // ignored, because the menu is still moving
    Run(0.5);
    EXPECT_TRUE(options.AreStickersVisible());
    EXPECT_NEAR(options.chatRectTrans->LocalRect().size.y, height - 300, 1);
    // The full height has to return within this call, as no frame runs before the check.
    options.ChatBtnDelegate();
    EXPECT_NEAR(options.chatRectTrans->LocalRect().size.y, height, 1);
    Input::SetKeyboardHeight(400);
    Run(0.1);
    const float raised = options.chatRectTrans->LocalRect().size.y;
    // A keyboard of 400 must take more than 200 from the feed; the exact amount is left open.
    EXPECT_LT(raised, height - 200);
    Input::SetKeyboardHeight(0);
    Run(0.1);
    EXPECT_NEAR(options.chatRectTrans->LocalRect().size.y, height, 1);
}

}  // namespace
}  // namespace brisklane
