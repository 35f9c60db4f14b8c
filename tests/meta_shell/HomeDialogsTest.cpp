/*
 * Opens dialogs of the home screens on an otherwise empty screen, works them by taps, typing and
 * the back key, and checks what they leave in the player's data, the preferences and the stack of
 * popups. A typical test opens a dialog, lets time pass with Run, and then reaches its parts by
 * path. Part and Press look up the topmost popup anew at every call, so checks on a dialog's parts
 * must come before the step that closes it. Loops that open a dialog repeatedly must leave the
 * stack empty before the next round.
 */
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextLinks.h"
#include "foundation/Settings.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/Consent.h"
#include "meta_shell/dialogs/AgeGatePopup.h"
#include "meta_shell/dialogs/AppUpdatePopup.h"
#include "meta_shell/dialogs/CreditsPopup.h"
#include "meta_shell/dialogs/GDPRConsentPopup.h"
#include "meta_shell/dialogs/GetUserNamePopup.h"
#include "meta_shell/dialogs/RateAppPopup.h"
#include "sdk/Browser.h"
#include "sdk/SystemDialog.h"
#include "tests/kit/Edit.h"
#include "tests/kit/LastCall.h"
#include "tests/meta_shell/HomePopupsTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

class HomeDialogsTest : public HomePopupsTest {};

TEST_F(HomeDialogsTest, OnlyAnotherLanguageCanBeConfirmed) {
    PopupManager::Open(LANG_POPUP);
    Run(1);
    const auto choose = [this](std::size_t row) {
        Tap(Part("Frame/Languages/Content").Child(row));
        return Part("Frame/Confirm").IsActive();
    };
    EXPECT_FALSE(Part("Frame/Confirm").IsActive());
    EXPECT_TRUE(choose(2));
    // Row 0 is the language in use. Choosing it after row 2 shows that the button follows the
    // latest choice and doesn't just stay on after the first tap.
    EXPECT_FALSE(choose(0));
    EXPECT_TRUE(choose(1));
    Tap(Part("Frame/Confirm"));
    // Row 1 was chosen last, so French is stored and not the language of row 2, which was tapped
    // earlier.
    EXPECT_EQ(Preferences::GetText("UserLanguage"), "French");
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
    Scenes::Unload("splash");  // other tests don't expect it
    RunFrames(2);
}

TEST_F(HomeDialogsTest, OnlyAnAnswerClosesTheQuestionForTheAge) {
    int answered = 0;
    AgeGatePopup::Open([&] { ++answered; });
    Run(1);
    PressBack();
    // Neither the back key nor a tap near the corner of the screen, beside the frame, may count as
    // an answer.
    Tap(Vec2{5, 5});
    Run(1);
    ASSERT_EQ(Top(), AGE_GATE_POPUP);
    // There is no age to confirm until the slider has been moved.
    EXPECT_FALSE(Part("Frame/Okay").IsActive());
    auto& slider = *Part("Frame/Age").Get<Slider>();
    slider.SetValue(slider.Max());
    EXPECT_EQ(Part("Frame/Years").Get<Label>()->text, "60+");
    // 8.6 is rounded to 9 and shown with two digits, as 09. The stored age below is the same
    // rounded 9.
    slider.SetValue(8.6f);
    EXPECT_EQ(Part("Frame/Years").Get<Label>()->text, "09");
    Press("Frame/Okay");
    EXPECT_EQ(player.UserAge, 9);
    EXPECT_EQ(answered, 1);
    EXPECT_EQ(Top(), NONE);
}

TEST_F(HomeDialogsTest, ConsentThatTheRulesForbidIsStoredAsNo) {
    struct TooYoung : Consent {
        TooYoung() { Register(); }
        // Refuses whatever the player answers. The dialog must store this result instead of the
        // tapped Yes, and still report that it was answered.
        bool SetGdprConsent(bool) override { return false; }
    } const rules;
    int answered = 0;
    GDPRConsentPopup::Open([&] { ++answered; });
    Run(1);
    Press("Frame/Yes");
    EXPECT_FALSE(player.GDPRConsent());
    EXPECT_EQ(answered, 1);
}

TEST_F(HomeDialogsTest, PhoneWithItsOwnQuestionGetsOnlyAContinueButton) {
    Simulation::SetReply("tracking", "authorized");
    // In the first round, Continue takes the place of the choice. Opened from the settings, the
    // dialog must offer No as well, even with the same reply from the phone.
    for (const bool settingsMenu : {false, true}) {
        GDPRConsentPopup::Open([] {}, settingsMenu);
        Run(1);
        EXPECT_EQ(Part("Frame/Continue").IsActive(), !settingsMenu);
        EXPECT_EQ(Part("Frame/No").IsActive(), settingsMenu);
        Press(settingsMenu ? "Frame/Yes" : "Frame/Continue");
        EXPECT_EQ(Top(), NONE);
    }
}

TEST_F(HomeDialogsTest, FirstRatingBringsCoins) {
    kit::Edit(LoadedGameConfigurations::Instance().rewardConfig).RewardedRateAppCoins = 30;
    for (int time = 0; time < 2; ++time) {
        RateAppPopup::Offer();
        Run(1);
        EXPECT_EQ(Part("Frame/Rewarded").IsActive(), time == 0);
        Press("Frame/Rate");
        EXPECT_TRUE(SystemDialog::Instance()) << "the simulated store";
        // Closes the simulated store, not the popup behind it.
        PressBack();
        Run(2);
        // Both rounds expect the same sum: the first adds 30 coins, and the second must not raise
        // that to 60.
        EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + 30);
        EXPECT_EQ(Top(), NONE);
    }
    EXPECT_EQ(Preferences::GetInt("AppRatedShown"), 2);
}

TEST_F(HomeDialogsTest, RatingOpensThePageOfARealStore) {
    ReplaceFile(data.folder / "settings/brisklane.store.json", R"({"AppPage":"https://own.test/?id="})");
    // Drops the settings read so far, so that the replaced file counts.
    Settings::Forget();
    RateAppPopup::Open();
    Run(1);
    Press("Frame/Rate");
    EXPECT_FALSE(SystemDialog::Instance());
    // The ID of the app is appended directly to the configured page, which therefore has to end
    // with the start of its query.
    const std::string call = kit::LastCall().ToJson(), address = "https://own.test/?id=" + Device::Facts().AppId;
    EXPECT_NE(call.find(address), call.npos) << call;
}

TEST_F(HomeDialogsTest, ForcedUpdateCannotBeClosed) {
    for (const bool forced : {true, false}) {
        AppUpdatePopup::Open("Notes", forced);
        Run(1);
        Press("Frame/Update");
        PressBack();  // returns from the store
        // A visit to the store doesn't close the popup, whether the update is forced or not.
        EXPECT_EQ(Top(), APP_UPDATE);
        Tap(Vec2{5, 5});
        Run(1);
        // The tap beside the frame has already closed an optional update, so the back key is only
        // tried on the forced one.
        if (forced) PressBack();
        EXPECT_EQ(Top(), forced ? APP_UPDATE : NONE);
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
}

TEST_F(HomeDialogsTest, NameMustNotBeBlank) {
    GetUserNamePopup::Open();
    Run(1);
    EXPECT_FALSE(Part("Frame/Continue").IsActive());
    Input::Type(" ");
    RunFrames(2);
    EXPECT_FALSE(Part("Frame/Continue").IsActive());
    // Removes the space, because the stored name is compared with exactly "Ada".
    Input::PressKey(Key::Erase);
    Input::Type("Ada");
    RunFrames(2);
    Press("Frame/Continue");
    EXPECT_EQ(player.PlayerName.Get(), "Ada");
}

TEST_F(HomeDialogsTest, OnlyGuestsAreAskedForTheirName) {
    // An empty name or Guest with a number is a placeholder. "Guest of honour" shows that starting
    // with Guest isn't enough to be asked.
    for (const auto& [name, isAsked] : std::initializer_list<std::pair<const char*, bool>>{
             {"", true}, {"Guest123456", true}, {"Guest of honour", false}, {"Wren", false}}) {
        player.PlayerName = name;
        GetUserNamePopup::OpenForGuest();
        Run(1);
        EXPECT_EQ(Top() != NONE, isAsked) << name;
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }
}

TEST_F(HomeDialogsTest, CreditsLinkToThePublishersPages) {
    CreditsPopup::Open();
    Run(1);
    auto& text = Part("View/Content/Text");
    // Calls the handler with an address of its own, so this check doesn't depend on the text. The
    // links in the text are checked separately below.
    text.Get<TextLinks>()->tapped("https://example.test/terms", 0);
    EXPECT_NE(kit::LastCall().ToJson().find("https://example.test/terms"), std::string::npos);
    EXPECT_NE(text.Get<Label>()->text.find("<link=https://"), std::string::npos);
    PressBack();
    Run(1);
    EXPECT_EQ(Top(), NONE);
}

TEST_F(HomeDialogsTest, BackKeyReturnsFromAHelpPageToTheList) {
    PopupManager::Open(HELP_POPUP);
    Run(1);
    SceneObject& topic = Part("Frame/Topics/Content").Child(0);
    Tap(*topic.Find("Head"));
    Tap(topic.Find("Subtopics")->Child(1));
    ASSERT_TRUE(Part("Frame/Page").IsActive());
    EXPECT_EQ(Part("Frame/Page/Content").ChildCount(), 4u);
    // The first press only leaves the page. The popup stays open with its list, and the second
    // press closes it.
    PressBack();
    EXPECT_TRUE(Part("Frame/Topics").IsActive());
    PressBack();
    EXPECT_EQ(Top(), NONE);
}

TEST_F(HomeDialogsTest, LongestHelpPageFitsOnTheScreen) {
    for (const char* language : {"English", "French", "German", "Italian", "Spanish", "Portuguese"}) {
        LanguageManager::Instance().ChangeLanguage(language);
        // The argument opens the popup directly at this page, without a way through the list.
        PopupManager::Open(HELP_POPUP, {std::string("sharing")});
        Run(1);
        EXPECT_LE(Part("Frame/Page/Content").LocalRect().size.y, Part("Frame/Page").LocalRect().size.y) << language;
        PressBack();
    }
}

TEST_F(HomeDialogsTest, HelpOnlyOffersAMoveToAnotherPhoneWithASharedServer) {
    const auto isOffered = [this] {
        PopupManager::Open(HELP_POPUP);
        Run(1);
        std::vector<Label*> titles;
        Part("Frame/Topics/Content").CollectInChildren(titles, true);
        // Compares with the English title, so the test relies on English being the current
        // language.
        const bool found = std::ranges::count(titles, "A new phone", &Label::text) > 0;
        PressBack();
        return found;
    };
    HostOverride server;
    server.Redirect("*.brisklane.example", "192.168.1.20:8480");
    EXPECT_TRUE(isOffered());
    // A loopback address leads each device to itself, so another phone couldn't reach this server.
    // The address in the local network above can be shared.
    server.Redirect("*.brisklane.example", "127.0.0.1:8480");
    EXPECT_FALSE(isOffered());
}

}  // namespace
}  // namespace brisklane
