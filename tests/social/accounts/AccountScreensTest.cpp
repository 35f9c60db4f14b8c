/*
 * Drives the account screens of a running game: the tests press buttons or call popup handlers,
 * let frames pass, and then compare the account, the player's data and the topmost popup with what
 * they expect. The fixture starts the game once, keeps the id of the first guest and offers
 * helpers that walk through the settings, the sign-in popup and the questions about logging out.
 * What Google or Facebook answers is chosen with Simulation::SetReply and how the server behaves
 * with services.SetBehaviour, so both have to be set before the step that depends on them.
 * Sign-ins and server requests need frames to finish, hence the Run, On or Await between an action
 * and its checks.
 */
#include <gmock/gmock.h>

#include "analytics/Analytics.h"
#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "foundation/Settings.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/interfaces/Consent.h"
#include "game/interfaces/HomeScreens.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/ProfileFile.h"
#include "meta_shell/dialogs/GDPRConsentPopup.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/WithdrawConsentPopup.h"
#include "sdk/MessageDialog.h"
#include "sdk/Simulation.h"
#include "sdk/SystemDialog.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/LogoutConfirmation.h"
#include "social/accounts/SettingPopup.h"
#include "social/accounts/SignInCover.h"
#include "social/accounts/SocialAuthenticationPopup.h"
#include "tests/kit/ChooseProgress.h"
#include "tests/kit/LastCall.h"
#include "tests/kit/Somebody.h"
#include "tests/startup/StartUpTest.h"

namespace brisklane {
namespace {

using enum eGamePopups;

// A player who manages the account in the settings, with the real game server.
class AccountScreensTest : public StartUpTest {
protected:
    // The tutorial switch has to be set before Start. The id is taken before any sign-in, so that
    // later comparisons with guest tell whether the account was kept. The popups of the start are
    // dropped, as the tests wait for particular popups on top.
    AccountScreensTest() {
        LocalDataManager::Instance().SkipFtue = true;
        Start("presplash");
        guest = Account().UserId();
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
    }

    // An empty stack gives NONE, so callers can compare the result without a check for null.
    static eGamePopups Top() {
        const BasePopup* top = PopupManager::Instance()->TopPopup();
        return top ? top->popup : NONE;
    }
    // Waits up to 600 frames for the popup to reach the top, and returns at once if it is already
    // there. It throws on a timeout or if the popup has another class, because there would be
    // nothing to refer to. Tests that only need the popup to arrive use On<BasePopup> and ignore
    // the result.
    template <class Popup>
    Popup& On(eGamePopups popup) {
        for (int frame = 0; frame < 600 && Top() != popup; ++frame) RunFrame();
        auto* open = dynamic_cast<Popup*>(PopupManager::Instance()->TopPopup());
        if (!open || Top() != popup) throw Exception("The popup is not open");
        return *open;
    }
    // Empties the stack first, so a popup left over from the previous step can't cover the
    // settings. A call in the middle of a flow therefore also drops the question that is open.
    SettingPopup& OpenSettings() {
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
        PopupManager::Open(MAIN_SETTINGS, {}, {.forceOpen = true});
        return On<SettingPopup>(MAIN_SETTINGS);
    }
    SocialAuthenticationPopup& OpenSignIn() {
        OpenSettings().OnCloudSaveButton();
        return On<SocialAuthenticationPopup>(SOCIAL_AUTHENTICATION_POPUP);
    }
    // Looks for the path below the topmost popup, which has to be open and contain a button there.
    // That is why a call of On or OpenSettings comes before it.
    static void Press(std::string_view path) {
        PopupManager::Instance()->TopPopup()->Object().Find(path)->Get<Button>()->Clicked();
    }
    // Confirms the message about the new game.
    void ExpectRestartWithNewGuest(const std::string& formerAccount) {
        Press("Frame/Action");
        // Waits as long as On does, but a timeout only fails the expectation below, and the
        // remaining checks still run and show what state the game is in.
        for (int frame = 0; frame < 600 && Top() != AGE_GATE_POPUP; ++frame) RunFrame();
        EXPECT_EQ(Top(), AGE_GATE_POPUP);
        EXPECT_NE(Account().UserId(), formerAccount);
        EXPECT_TRUE(Account().IsAnonymous());
        EXPECT_EQ(log.Errors(), std::vector<std::string>());
    }
    // Lets the same player continue, or begins a new game.
    void Disconnect(SettingPopup& settings, bool isNewGame = false) {
        // Two questions follow each other: the first confirms logging out, the second asks who
        // plays next. The helper returns right after the second answer, so callers must let frames
        // pass before they look at the result.
        settings.OnLogOutButton();
        On<LogoutConfirmation>(LOGOUT_CONFIRMATION).YesDelegate();
        On<BasePopup>(CONFIRMATION_POPUP);
        Press(isNewGame ? "Frame/Yes" : "Frame/No");
    }
    // As in the leaderboard of friends. The account is already linked with Google.
    void AddFacebook() {
        // The callback does nothing, since the tests read the outcome from the account. The link
        // isn't made before the question is answered with Yes.
        ConnectAccount(Authentication_Type::FACEBOOK, [](bool) {});
        On<BasePopup>(CONFIRMATION_POPUP);
        Press("Frame/Yes");
    }
    static bool IsLinked(const char* provider) { return Account().HasProvider(provider); }
    static bool IsSigningIn() { return CloudProfileDataManager::Instance()->SocialAuthInProgress; }

    // The id of the account from the first start. It doesn't change when the game moves to another
    // account, so it stands for "the original account" in all comparisons.
    std::string guest;
    // Tests go on using this reference after Start() and after a change of account, so Player()
    // must keep returning the same object.
    UserData& player = Player();
};

// Runs the whole cycle of linking and unlinking twice in one game, so the second service starts
// from what the first one left behind.
TEST_F(AccountScreensTest, GuestCanLinkAndUnlinkEachService) {
    const std::tuple<const char*, const char*, void (SocialAuthenticationPopup::*)()> services[] = {
        {"facebook", "FB", &SocialAuthenticationPopup::OnFBLoginButton},
        {"google", "Google", &SocialAuthenticationPopup::OnGoogleLoginButton}};
    for (const auto& [service, remembered, signIn] : services) {
        Simulation::SetReply(service, "ann");
        (OpenSignIn().*signIn)();
        // One frame is enough to begin the sign-in but not to finish it, so the flag must be seen
        // set here and cleared after the longer wait.
        RunFrame();
        EXPECT_TRUE(IsSigningIn());
        Run(4);
        // The question only appears if the sign-in leads to an account with other progress. Both
        // courses are accepted, and the local progress is kept if there is a choice.
        if (ChoosePlayerProgressionPopup::Instance()) {
            kit::ChooseProgress(ProgressionType::Local);
            Run(4);
        }
        EXPECT_TRUE(IsLinked(service));
        EXPECT_FALSE(IsSigningIn());
        const std::string account = Account().UserId();
        // Facebook comes first and must keep the guest's account, so both sides are true. For
        // Google both are false: the account must differ from the guest's. The message belongs to
        // that second case.
        EXPECT_EQ(account == guest, std::string_view(service) == "facebook") << "the second one may be somebody else";
        SettingPopup& settings = OpenSettings();
        EXPECT_TRUE(settings.LogOutButton->IsActive());
        EXPECT_FALSE(settings.CloudSaveButton->IsActive());

        Disconnect(settings);
        Run(3);
        EXPECT_FALSE(IsLinked(service));
        // Reads the file on disk and not the data in memory, because the next start only knows
        // what was saved. A file that can't be read counts as an empty one.
        const DataContainer saved =
            ReadProfile(ReadFile(data.folder / "data.bin").value_or(""), ProfileLayout::Current);
        EXPECT_EQ(saved.GetValue(remembered), "0") << "otherwise, the next start asks for the sign-in again";
        // The popup from before the disconnection is still open and must have switched its buttons
        // by itself.
        EXPECT_TRUE(settings.CloudSaveButton->IsActive());
        EXPECT_EQ(Account().UserId(), account);
    }
    EXPECT_EQ(player.GoogleUserId.Get(), "ann");
    EXPECT_EQ(log.Errors(), std::vector<std::string>());
}

// A name of only spaces is refused and the field goes back to the current name, while a name with
// special characters is stored unchanged.
TEST_F(AccountScreensTest, SettingsChangeTheNameAndOpenSystemDialogs) {
    SettingPopup& settings = OpenSettings();
    settings.nameField->SetText(" ");
    settings.OnNameChanged(" ");
    EXPECT_EQ(settings.nameField->Text(), player.PlayerName.Get());
    settings.OnNameChanged("Ann & Bob");
    EXPECT_EQ(player.PlayerName.Get(), "Ann & Bob");
    // The sound is on at first, so the first press must hide the "On" mark and the second must
    // show it again.
    for (const bool isOn : {false, true}) {
        Press("Frame/Sound");
        EXPECT_EQ(settings.Object().Find("Frame/Sound/On")->IsActive(), isOn);
    }
    // Clears the recorded calls, so that the last call is certain to come from the support button.
    Simulation::ForgetCalls();
    settings.OnSupportClick();
    const std::string mail = kit::LastCall().ToJson();
    // The subject is part of a mail link, so its spaces must arrive as %20. The next check wants
    // the player's id in the mail as well.
    EXPECT_NE(mail.find("subject=A%20question%20about%20Brisklane&body="), mail.npos) << mail;
    EXPECT_NE(mail.find(guest), mail.npos);
    settings.InviteFriend();
    EXPECT_EQ(kit::LastCall().service, "share");
}

TEST_F(AccountScreensTest, PlayersOnlySeeButtonsThatLeadSomewhere) {
    // Opens the settings anew on each call, so changed replies and settings can take effect. The
    // result lists the visible buttons in a fixed order, each followed by a space: with two of
    // them, "Rate Mail ".
    const auto buttons = [this] {
        const SettingPopup& settings = OpenSettings();
        std::string shown;
        for (const auto& button :
             {settings.rateButton, settings.mailButton, settings.inviteButton, settings.supportButton})
            if (button->IsActive()) shown += button->name + " ";
        return shown;
    };
    EXPECT_EQ(buttons(), "Rate Mail Invite Support ");
    Simulation::SetReply("browser", "real");
    Simulation::SetReply("support", "none");
    EXPECT_EQ(buttons(), "");
    // With a real browser and no support service, no button is left until the settings name a
    // store page and a mail address. These two files bring back exactly the two buttons that
    // depend on them.
    ReplaceFile(data.folder / "settings/brisklane.store.json", R"({"AppPage":"https://own.test/?id="})");
    ReplaceFile(data.folder / "settings/brisklane.support_mail.json", R"({"Receiver":"ann@own.test"})");
    // Drops the settings that were already read. Otherwise, the replaced files would have no
    // effect in this run.
    Settings::Forget();
    EXPECT_EQ(buttons(), "Rate Mail ");
}

TEST_F(AccountScreensTest, SupportButtonCountsUnreadMessages) {
    SettingPopup& settings = OpenSettings();
    // The text sits inside the badge, so the parent is checked: with no unread messages the whole
    // badge is hidden, not just the number.
    const SceneObject& badge = *settings.unreadMessages->Object().Parent();
    EXPECT_FALSE(badge.IsActive());
    settings.OnSupport();
    // The count changes while the support dialog is open. No frame runs between Back and the
    // checks, so closing the dialog must update the badge at once.
    Simulation::SetReply("support", "3");
    SystemDialog::Instance()->Object().Get<MessageDialog>()->Back();
    EXPECT_TRUE(badge.IsActive());
    EXPECT_EQ(settings.unreadMessages->text, "3");
}

// The first tap leads to the withdrawal of consent and the second to the question for it, as the
// player has no consent left by then. The button is locked from the second tap until the answer.
TEST_F(AccountScreensTest, ConsentButtonIsDisabledWhileThePlayerDecides) {
    SettingPopup& settings = OpenSettings();
    settings.OnConsent();
    On<WithdrawConsentPopup>(CONSENT_WITHDRAW_POPUP).OnYes();
    Run(1);
    EXPECT_TRUE(settings.consentButton->interactable);
    settings.OnConsent();
    EXPECT_FALSE(settings.consentButton->interactable);
    On<GDPRConsentPopup>(GDPR_CONSENT_POPUP).OnYes();
    Run(1);
    EXPECT_TRUE(settings.consentButton->interactable);
}

TEST_F(AccountScreensTest, FailedSignInIsReportedAndCanBeRepeated) {
    // Each pair holds the reply of Google and the behaviour of the server. The first two fail at
    // Google while the server works; in the other four Google names Ann, and the request to the
    // server goes wrong.
    const std::pair<const char*, const char*> troubles[] = {{"cancelled", "up"}, {"no token", "up"}, {"ann", "offline"},
                                                            {"ann", "500"},      {"ann", "garbage"}, {"ann", "lost"}};
    for (const auto& [reply, connection] : troubles) {
        Simulation::SetReply("google", reply);
        SocialAuthenticationPopup& popup = OpenSignIn();
        // Set after the popup has opened, so that only the sign-in itself meets the trouble.
        services.SetBehaviour(connection);
        popup.OnGoogleLoginButton();
        popup.OnGoogleLoginButton();  // an impatient player
        Run(8);
        EXPECT_FALSE(IsSigningIn()) << reply << connection;
        EXPECT_FALSE(IsLinked("google")) << reply << connection;
        EXPECT_EQ(Account().UserId(), guest);
        PopupManager::Instance()->PopAllFromStack();  // opens the popups that were waiting
        Run(1);
        // The next round has to open its popups with a working server again.
        services.SetBehaviour("up");
    }
    Simulation::SetReply("google", "cancelled");
    // The same popup is used for both attempts: a cancelled sign-in must leave it ready for
    // another tap.
    SocialAuthenticationPopup& popup = OpenSignIn();
    popup.OnGoogleLoginButton();
    Run(3);
    Simulation::SetReply("google", "ann");
    popup.OnGoogleLoginButton();
    Run(4);
    EXPECT_TRUE(IsLinked("google"));
    // Closes the popups one by one until the stack is empty, so that a message waiting behind
    // another one is found too.
    while (Top() != NONE) {
        EXPECT_NE(Top(), NO_INTERNET_POPUP) << "a later sign-in has worked";
        PopupManager::Instance()->TopPopup()->ClosePopup(false);
        Run(1);
    }
    // The order matters: the account must stay linked through the three failures so that there is
    // something left to disconnect, and "up" comes last. The comparison works both ways: the
    // message must appear for each failure and must not appear for "up".
    for (const char* connection : {"offline", "500", "lost", "up"}) {  // signing out
        services.SetBehaviour(connection);
        Disconnect(OpenSettings());
        Run(8);
        EXPECT_EQ(Top() == NO_INTERNET_POPUP, std::string_view(connection) != "up") << connection;
    }
    EXPECT_FALSE(IsLinked("google"));

    // Here the device itself has no network, whereas the loops above only disturb the server. The
    // sign-in must not even begin, which is checked before any frame has run.
    Device::SetOffline(true);
    OpenSignIn().OnFBLoginButton();
    EXPECT_FALSE(IsSigningIn());
    Run(1);
    EXPECT_EQ(Top(), NO_INTERNET_POPUP);
    OpenSettings().OnDeleteProfile();
    Run(1);
    EXPECT_EQ(Top(), NO_INTERNET_POPUP);
    Device::SetOffline(false);
}

// Bob's account holds level 9 and this device level 3. After choosing the server's progress, the
// game must show Bob's id, level 9 and the rules for his age of 11.
TEST_F(AccountScreensTest, ProgressFollowsTheAccountToAnotherDevice) {
    const kit::TestClient other = kit::Somebody(
        "google:bob", {{"CurrentMatchThreeLevel", "9"}, {"PlayerSelectedAge", "11"}, {"TermsConditions", "OK"}});
    player.CurrentMatchThreeLevel = 3;

    Simulation::SetReply("google", "bob");
    OpenSignIn().OnGoogleLoginButton();
    for (int frame = 0; frame < 1200 && !ChoosePlayerProgressionPopup::Instance(); ++frame) RunFrame();
    ASSERT_TRUE(ChoosePlayerProgressionPopup::Instance());
    kit::ChooseProgress(ProgressionType::Server);
    // The chosen progress is loaded by going through the splash scene again, so the checks wait
    // until that scene is gone.
    for (int frame = 0; frame < 1200 && Scenes::IsLoaded("splash"); ++frame) RunFrame();
    Run(1);
    EXPECT_EQ(Account().UserId(), other.id);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
    EXPECT_TRUE(ConsentManager::Instance().GetData().IsCoppaUser()) << "the account belongs to a child";
    EXPECT_FALSE(IsSigningIn());
    SettingPopup& settings = OpenSettings();
    EXPECT_TRUE(settings.LogOutButton->IsActive()) << "others want to use the device, too";
    Disconnect(settings);
    Run(3);
    EXPECT_TRUE(settings.CloudSaveButton->IsActive());
    EXPECT_EQ(log.Errors(), std::vector<std::string>());
}

TEST_F(AccountScreensTest, SigningInBringsTheProgressOfAnotherDevice) {
    // The phone borrows the token of this session. Its requests therefore change the same account,
    // as a second device of the same player would.
    kit::TestClient phone;
    phone.token = Session().authIdentityToken.Token;
    DataContainer played = *ReadProfileBody(phone.Request("GET", "/v1.0/profile").Content);
    // The profile names the device that saved it last. With another name in it, the game must take
    // it for progress from elsewhere.
    for (DataItem& item : played.DataItemList)
        if (item.DataKey == "LastDataSyncDeviceId") item.DataValue = "phone";
    played.DataItemList.push_back({"CurrentMatchThreeLevel", "9"});
    ASSERT_EQ(phone.Post("/v1.0/profile", WriteProfileBody(played)), 200);

    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(10);
    // The account stays the same and level 9 arrives without a question, because this guest has no
    // progress of their own to choose.
    EXPECT_EQ(Account().UserId(), guest);
    EXPECT_TRUE(IsLinked("google"));
    EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
    EXPECT_FALSE(ChoosePlayerProgressionPopup::Instance());
}

// Bob has an account and has refused consent. Cleo is new, and continues with the progress on this device.
TEST_F(AccountScreensTest, NextPlayersAnswerForThemselves) {
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"},
                                 {"PlayerSelectedAge", "40"},
                                 {"TermsConditions", "OK"},
                                 {"GDPRConsent", "False"}});
    player.CurrentMatchThreeLevel = 3;
    // The consent is optional: true, false or not answered yet. An empty value equals neither true
    // nor false, so the comparison in the loop also requires that Ann and Bob have an answer.
    const auto consent = [] { return ConsentManager::Instance().GetData().gdprConsent; };
    for (const char* name : {"ann", "bob", "cleo"}) {
        SCOPED_TRACE(name);
        Simulation::SetReply("google", name);
        OpenSignIn().OnGoogleLoginButton();
        Run(4);
        if (ChoosePlayerProgressionPopup::Instance()) {
            kit::ChooseProgress(ProgressionType::Local);
            Run(4);
        }
        // Cleo stays signed in, because the checks after the loop are about her.
        if (name == std::string("cleo")) break;
        EXPECT_EQ(consent(), name == std::string("ann"));
        Disconnect(OpenSettings());
        Run(3);
    }
    // Level 9 can only come from Bob's profile, as this device began with 3. Cleo takes over that
    // progress but not his refusal: her consent is open, and she is asked for her age first.
    EXPECT_EQ(player.CurrentMatchThreeLevel, 9);
    EXPECT_EQ(Top(), AGE_GATE_POPUP);
    EXPECT_EQ(consent(), std::nullopt);
}

TEST_F(AccountScreensTest, BothServicesAreUnlinkedTogether) {
    for (const char* service : {"google", "facebook"}) Simulation::SetReply(service, "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    AddFacebook();
    Run(4);
    ASSERT_TRUE(IsLinked("google") && IsLinked("facebook"));
    SettingPopup& settings = OpenSettings();
    // Delays the answer for Facebook only, so the two links end at different times. The settings
    // must not offer a new sign-in before both are gone.
    services.SetBehaviour("slow:1", "/v1.0/auth/facebook/disconnect");
    Disconnect(settings);
    Run(5);
    EXPECT_FALSE(IsLinked("google") || IsLinked("facebook"));
    EXPECT_TRUE(settings.CloudSaveButton->IsActive());
}

TEST_F(AccountScreensTest, PlayerChangesTheNetworkAndKeepsTheAccount) {
    for (const char* service : {"google", "facebook"}) Simulation::SetReply(service, "ann");
    OpenSignIn().OnFBLoginButton();
    Run(4);
    // A child of 11 must not see the button for the other network, an adult of 30 must. The adult
    // comes last, so the popup that stays open has the button which is pressed next.
    for (const int age : {11, 30}) {
        ConsentManager::Instance().SetAge(age);
        OpenSettings().OnLogOutButton();
        EXPECT_EQ(On<LogoutConfirmation>(LOGOUT_CONFIRMATION).otherNetworkButton->IsActive(), age == 30);
    }
    Press("Frame/Body/Other");
    On<BasePopup>(CONFIRMATION_POPUP);
    Press("Frame/Yes");
    Run(4);
    EXPECT_TRUE(IsLinked("google") && IsLinked("facebook"));
    // Unlinks again and returns through Google, the network added last. It must lead back to the
    // first account.
    Disconnect(OpenSettings());
    Run(3);
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    EXPECT_TRUE(IsLinked("google"));
    EXPECT_EQ(Account().UserId(), guest);
}

// The player has signed in to both services, but the account isn't linked to them any more.
TEST_F(AccountScreensTest, DisconnectingSignsOutFromAllServices) {
    for (const char* service : {"google", "facebook"}) Simulation::SetReply(service, "ann");
    OpenSignIn().OnFBLoginButton();
    Run(4);
    // Signs in at Google without linking the account, so only the provider knows about it.
    // Together with the removed Facebook link below, no link is left that would point to either
    // sign-in.
    Finish(SignInProviders().googleAuthManager.LogIn());
    // Opened while Facebook is still linked, so the player logs out from settings that were opened
    // before the link vanished.
    SettingPopup& settings = OpenSettings();
    AccountLinks().LogoutWithFacebook();  // as if another device had removed the link
    Run(1);
    Disconnect(settings);
    Run(3);
    EXPECT_TRUE(settings.CloudSaveButton->IsActive());
    EXPECT_FALSE(SignIns::Get().IsSignedInWithFacebook());
    EXPECT_FALSE(SignIns::Get().IsSignedInWithGoogle()) << "the next sign-in would open Ann's game without asking";
}

TEST_F(AccountScreensTest, SomebodyElseBeginsANewGame) {
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    player.CurrentMatchThreeLevel = 7;
    // With the profile out of reach, Ann's progress can't be saved. The new game must be refused
    // then, with link and level untouched.
    services.SetBehaviour("503", "/v1.0/profile");
    Disconnect(OpenSettings(), true);
    On<BasePopup>(NO_INTERNET_POPUP);
    EXPECT_TRUE(IsLinked("google"));
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    services.SetBehaviour("up");
    Disconnect(OpenSettings(), true);
    On<BasePopup>(ONE_ACTION_POPUP);
    // Checked before the message is confirmed: by the time it appears, the old game must already
    // be gone from this device.
    EXPECT_EQ(player.CurrentMatchThreeLevel, 1);
    EXPECT_FALSE(SignIns::Get().IsSignedInWithGoogle());
    ExpectRestartWithNewGuest(guest);
}

// Ann lends her tablet to two children. The second one finds her game.
TEST_F(AccountScreensTest, ChildrenCanOpenASavedGameButNotReplaceIt) {
    // Restarts the game in place of pressing the button of the message. The child's level 9 is
    // higher than Ann's 7, so a 7 at the end proves that her game was loaded and not the one
    // further ahead.
    const auto beginAsChild = [this] {
        On<BasePopup>(ONE_ACTION_POPUP);
        Consent::Get().SetAge(8);
        Start();
        player.CurrentMatchThreeLevel = 9;
    };
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    player.CurrentMatchThreeLevel = 7;
    Disconnect(OpenSettings(), true);
    beginAsChild();
    // The first child's game is deleted, and the second child starts on a device that has been
    // emptied twice.
    OpenSettings().OnDeleteProfile();
    On<BasePopup>(CONFIRMATION_POPUP);
    Press("Frame/Yes");
    beginAsChild();

    ASSERT_TRUE(OpenSettings().CloudSaveButton->IsActive());
    OpenSignIn().OnGoogleLoginButton();
    ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
    // A weak reference, because the popup may be destroyed once the choice is made.
    const WeakRef question = ChoosePlayerProgressionPopup::Instance();
    // A child may open the saved game or leave it, but the card that would overwrite it with the
    // local progress is hidden.
    EXPECT_FALSE(question->local->Object().IsActive());
    EXPECT_TRUE(question->notNowButton->IsActive());
    question->server->toggle->Clicked();
    EXPECT_TRUE(question->continueButton->IsActive()) << "the card was already chosen";
    kit::ChooseProgress(ProgressionType::Server);
    // Ann linked the very first guest account, so her id is the one in guest.
    ASSERT_TRUE(Await([this] { return Account().UserId() == guest; }));
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    Run(4);
    EXPECT_EQ(ConsentManager::Instance().GetData().gdprConsent, true) << "Ann has already answered";
}

TEST_F(AccountScreensTest, DeletingTheProfileDoesWhatTheGameSays) {
    // The text of the question depends on what a deletion would reach. It is asked for a guest,
    // for a linked account and after a failed disconnection, and each case needs its own wording.
    const auto ask = [this](const char* expected) {
        OpenSettings().OnDeleteProfile();
        EXPECT_THAT(On<ConfirmationPopup>(CONFIRMATION_POPUP).infoTxt->text, testing::HasSubstr(expected));
    };
    ask("deletes this game and its purchases for good");
    // The game asks the server about the account before it words the question. If that fails, it
    // must not guess, and reports the connection.
    services.SetBehaviour("500", "/v1.0/auth/refresh");
    OpenSettings().OnDeleteProfile();
    On<BasePopup>(NO_INTERNET_POPUP);  // another device may have linked the account
    // The settings are closed while the answer is still on its way. The late answer must not open
    // the question any more.
    services.SetBehaviour("slow:1", "/v1.0/auth/refresh");
    OpenSettings().OnDeleteProfile();
    PopupManager::Instance()->TopPopup()->ClosePopup(true);
    Run(3);
    EXPECT_EQ(Top(), NONE) << "the player doesn't want to delete anything";
    services.SetBehaviour("up");
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    ask("deletes your account");
    // After a disconnection with an unclear end, the game may only promise to delete the data on
    // this device. The export at the end shows that the account still exists on the server.
    services.SetBehaviour("lost", "/v1.0/auth/google/disconnect");
    Disconnect(OpenSettings());
    On<BasePopup>(NO_INTERNET_POPUP);
    services.SetBehaviour("up");
    ask("on this device only");
    Press("Frame/Yes");
    On<BasePopup>(ONE_ACTION_POPUP);
    EXPECT_NO_THROW(services.Execute("export " + guest));
}

TEST_F(AccountScreensTest, NewGameIsRefusedIfNobodyCouldReturnToTheOldOne) {
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    player.CurrentMatchThreeLevel = 7;
    services.Execute("delete " + guest);  // as if Ann had deleted her profile on another device
    // The account is gone from the server, so a new game would destroy the last copy of the
    // progress. The game explains this and keeps level 7.
    Disconnect(OpenSettings(), true);
    EXPECT_EQ(On<OneActionButtonPopup>(ONE_ACTION_POPUP).messageText->stringID, "strNobodyCanReturn");
    EXPECT_TRUE(Scenes::FindFirst<SettingPopup>()->CloudSaveButton->IsActive()) << "the player can sign in again";
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
}

// Bob signs in on a guest's tablet, and thinks better of it.
TEST_F(AccountScreensTest, NothingChangesUntilThePlayerHasChosen) {
    kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});
    player.CurrentMatchThreeLevel = 7;
    player.FtueStagesCompleted = 100;  // otherwise, nobody gets coins for signing in
    const int coins = player.CoinsCount;
    Simulation::SetReply("google", "bob");
    // Three ways to end the same sign-in: declining the choice, cancelling during the wait and a
    // failing server. Each must leave id, level and coins as they were, and each round relies on
    // the previous one for that.
    for (const char* end : {"Not now", "Cancel", "a failure"}) {
        SCOPED_TRACE(end);
        // The delay leaves time to cancel, or to break the connection, before the profile arrives.
        // "Not now" needs no delay, as it waits for the question.
        services.SetBehaviour(end == std::string("Not now") ? "up" : "slow:2", "/v1.0/profile");
        OpenSignIn().OnGoogleLoginButton();
        // The weak reference becomes empty when the cover is destroyed, which is how the later
        // checks see that it has gone.
        const WeakRef cover = Scenes::FindFirst<SignInCover>();
        ASSERT_TRUE(cover) << "no level, claim or purchase can begin";
        EXPECT_FALSE(cover->cancelButton->IsActive()) << "the sign-in may still be linked to this account for good";
        ASSERT_TRUE(Await([&] { return cover->cancelButton->IsActive(); }));
        if (end == std::string("Not now")) {
            ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
            kit::ChooseProgress(ProgressionType::Undecided);
        } else if (end == std::string("Cancel")) {
            cover->OnCancel();
            RunFrame();
            EXPECT_FALSE(cover) << "without waiting for the server";
        } else {
            // Switched only now, so that the sign-in gets as far as the cancel button before the
            // profile fails.
            services.SetBehaviour("500", "/v1.0/profile");
        }
        ASSERT_TRUE(Await([] { return !IsSigningIn(); }));
        Run(1);
        EXPECT_FALSE(cover);
        EXPECT_EQ(Top() == NO_INTERNET_POPUP, end == std::string("a failure"));
        EXPECT_EQ(Account().UserId(), guest);
        EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
        EXPECT_EQ(player.CoinsCount, coins) << "the coins for signing in are Bob's";
        EXPECT_FALSE(SignIns::Get().IsSignedInWithGoogle()) << "the next sign-in must ask who the player is";
    }
}

TEST_F(AccountScreensTest, PlayerGoesOnWhileTheProgressIsSaved) {
    Simulation::SetReply("google", "ann");
    SocialAuthenticationPopup& popup = OpenSignIn();
    // The upload takes far longer than the Run(3) below. Link, missing cover and open settings are
    // thus all seen while the profile is still being saved.
    services.SetBehaviour("slow:60", "/v1.0/profile");
    popup.OnGoogleLoginButton();
    Run(3);
    EXPECT_TRUE(IsLinked("google"));
    EXPECT_FALSE(Scenes::FindFirst<SignInCover>());
    EXPECT_EQ(Top(), MAIN_SETTINGS);
}

// The game is closed while Bob chooses. The guest isn't connected, but Facebook still knows Bob.
TEST_F(AccountScreensTest, NobodyIsThankedForASignInThatWasNotFinished) {
    kit::Somebody("facebook:bob", {{"CurrentMatchThreeLevel", "9"}});
    player.CurrentMatchThreeLevel = 7;
    player.FtueStagesCompleted = 100;
    const int coins = player.CoinsCount;
    Simulation::SetReply("facebook", "bob");
    OpenSignIn().OnFBLoginButton();
    ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
    // Restarts with the question still open. The new start must neither finish the sign-in nor pay
    // the coins for it.
    Start();
    Run(5);
    EXPECT_FALSE(IsLinked("facebook"));
    EXPECT_EQ(player.CoinsCount, coins);
}

// A server has returned to the simulated sign-in, and doesn't know the player's real one.
TEST_F(AccountScreensTest, NobodyIsAskedForANameWithoutATap) {
    // Marks Google as linked although nobody has signed in here. LinkAgain tries to restore such
    // links without a tap, so it must give up quietly and not open a dialog.
    RememberedLinks::Set(AuthProvider::GoogleSignIn, true);
    SignIns::Get().LinkAgain();
    Run(3);
    EXPECT_FALSE(SystemDialog::Instance());
    EXPECT_FALSE(IsSigningIn());
}

// Ann is signed in with Facebook when Bob taps "Add Google".
TEST_F(AccountScreensTest, NextPlayerDoesNotGetTheFriendsOfThePreviousOne) {
    const kit::TestClient bob = kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});
    for (const char* service : {"google", "facebook"}) Simulation::SetReply(service, "ann");
    OpenSignIn().OnFBLoginButton();
    Run(4);
    ASSERT_TRUE(SignIns::Get().IsSignedInWithFacebook());
    player.CurrentMatchThreeLevel = 3;
    Simulation::SetReply("google", "bob");
    // Ann's account is open, but Google answers with Bob, who has an older account. That leads to
    // the choice of progress and not to a second link.
    ConnectAccount(Authentication_Type::GOOGLE, [](bool) {});
    On<BasePopup>(CONFIRMATION_POPUP);
    Press("Frame/Yes");
    ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
    kit::ChooseProgress(ProgressionType::Server);
    ASSERT_TRUE(Await([&bob] { return Account().UserId() == bob.id; }));
    RunFrame();
    // The game now belongs to Bob. Ann's Facebook sign-in must end with the change, while the
    // Google sign-in that led here stays.
    EXPECT_FALSE(SignIns::Get().IsSignedInWithFacebook());
    EXPECT_TRUE(SignIns::Get().IsSignedInWithGoogle());
}

// Another device has opened the game in the meantime, and uploaded the same progress.
TEST_F(AccountScreensTest, ProfilesAreComparedAfterTheLevel) {
    Scenes::Load("game");
    kit::TestClient other;
    other.token = Session().authIdentityToken.Token;
    DataContainer played = CustomDataManager::Instance()->DataContainer();
    // Only the name of the device differs from the local data. The level is equal, so this one
    // item has to reveal the other device.
    played.Find("LastDataSyncDeviceId")->DataValue = "other";
    ASSERT_EQ(other.Post("/v1.0/profile", WriteProfileBody(played)), 200);
    // Leaves the game and comes back during a level, which must not throw the player out of it.
    // The profiles are only compared, and the game restarted, once the level is over.
    World::SendPaused(true);
    World::SendPaused(false);
    Run(5);
    EXPECT_TRUE(Scenes::IsLoaded("game"));
    Scenes::Unload("game");
    Run(1);
    SignIns::Get().LinkAgain();
    EXPECT_TRUE(Await([] { return Scenes::IsLoaded("splash"); }));
}

TEST_F(AccountScreensTest, PlayerIsSignedInAfterAnOfflineStart) {
    Simulation::SetReply("google", "ann");
    // The first way restores the session without a tap, the second uses the button. Both must also
    // register the player, since no account exists on the device at that point.
    const std::function<void()> signInMethods[] = {[] { SignIns::Get().LinkAgain(); },
                                                   [this] { OpenSignIn().OnGoogleLoginButton(); }};
    for (const auto& signIn : signInMethods) {
        // The stored session is removed here and the one in memory by SignOut below. With either
        // left, the game would still have an account.
        std::filesystem::remove_all(data.folder / "auth");
        services.SetBehaviour("offline");
        Start();
        Session().SignOut();  // as in a new process
        services.SetBehaviour("up");
        // Progress made without a connection. It must survive the registration and not be replaced
        // by the server's empty profile.
        player.CurrentMatchThreeLevel = 4;
        signIn();
        Run(4);
        EXPECT_TRUE(Account().IsAuthenticated());
        EXPECT_TRUE(Account().IsProfileLoaded());
        EXPECT_EQ(player.CurrentMatchThreeLevel, 4);
    }
}

TEST_F(AccountScreensTest, FailedRegistrationIsRepeatedAtTheHub) {
    for (const char* trouble : {"500", "404", "page", "offline"}) {
        SCOPED_TRACE(trouble);
        std::filesystem::remove_all(data.folder / "auth");
        Session().SignOut();  // as in a new process
        services.SetBehaviour(trouble);
        Start();
        Run(5);
        EXPECT_FALSE(Account().IsAuthenticated());
        services.SetBehaviour("up");
        // Nothing is tapped or called here: the game itself has to repeat the registration within
        // this time.
        Run(60);
        EXPECT_TRUE(Account().IsAuthenticated());
        EXPECT_TRUE(Account().IsProfileLoaded());
    }
}

// The account is linked with one service. With the other service, the player signs in to an older account and continues
// there.
TEST_F(AccountScreensTest, PlayerStaysOnTheOlderAccount) {
    const kit::TestClient older =
        kit::Somebody("facebook:ann", {{"CurrentMatchThreeLevel", "9"}, {"TermsConditions", "OK"}});
    for (const char* service : {"google", "facebook"}) Simulation::SetReply(service, "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    ASSERT_TRUE(IsLinked("google"));
    player.CurrentMatchThreeLevel = 3;

    AddFacebook();
    ASSERT_TRUE(Await([] { return ChoosePlayerProgressionPopup::Instance() != nullptr; }));
    // The player moves to the older account but keeps level 3 from this device, which must then
    // replace level 9 there.
    kit::ChooseProgress(ProgressionType::Local);
    ASSERT_TRUE(Await([] { return !Scenes::IsLoaded("splash"); }));
    Simulation::ForgetCalls();
    Run(10);
    // The first pass checks the running game and the second the game after a restart, where the
    // decision must hold without being asked again.
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(Account().UserId(), older.id);
        EXPECT_EQ(player.CurrentMatchThreeLevel, 3);
        EXPECT_FALSE(ChoosePlayerProgressionPopup::Instance());
        Start();
        Run(5);
    }
}

// This device must not upload its profile before the game server has sent its own.
TEST_F(AccountScreensTest, FailedProfileRequestIsRepeatedAtTheHub) {
    services.SetBehaviour("500", "/v1.0/profile");
    // Finish waits for the download that is bound to fail. The assertion makes sure that the test
    // really begins without a profile.
    Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
    ASSERT_FALSE(Account().IsProfileLoaded());
    services.SetBehaviour("up");
    SignIns::Get().LinkAgain();
    Run(1);
    EXPECT_TRUE(Account().IsProfileLoaded());
}

TEST_F(AccountScreensTest, LostAccountIsRecoveredThroughItsSignIn) {
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    ASSERT_TRUE(IsLinked("google"));
    player.CurrentMatchThreeLevel = 5;
    // Uploads level 5 before the session is lost. Otherwise, the server would have nothing to give
    // back at the end.
    CustomDataManager::Instance()->SyncPendingData();
    Run(1);
    std::filesystem::remove_all(data.folder / "auth");

    // The account can't be recovered through Google during this start, so the game goes on with a
    // new guest.
    services.SetBehaviour("500", "/v1.0/auth/google");
    Start();
    Run(10);
    EXPECT_NE(Account().UserId(), guest);
    services.SetBehaviour("up");
    SignIns::Get().LinkAgain();  // when the player comes back to the home screen
    Run(5);
    EXPECT_NE(Account().UserId(), guest) << "the player may have begun a level";
    // The change of account is held back until a start, when no level can be interrupted. Only
    // then do the old id and level 5 return.
    Start();
    Run(5);
    EXPECT_EQ(Account().UserId(), guest);
    EXPECT_FALSE(Scenes::IsLoaded("splash"));
    EXPECT_EQ(player.CurrentMatchThreeLevel, 5);
}

// The server has lost Ann's account, and the game asks for her sign-in. But Bob is playing, and uses his own.
TEST_F(AccountScreensTest, LostAccountIsNotReplacedByThatOfAFriend) {
    const kit::TestClient bob = kit::Somebody("google:bob", {{"CurrentMatchThreeLevel", "9"}});
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    player.CurrentMatchThreeLevel = 12;
    CustomDataManager::Instance()->SyncPendingData();
    Run(1);
    std::filesystem::remove_all(data.folder / "auth");

    // Ends Ann's sign-in at the provider, so that the next request for it is answered by Bob.
    SignInProviders().LogOutFromAll();
    Simulation::SetReply("google", "bob");
    // The second start checks that the refusal leaves nothing behind that would let Bob's account
    // in later.
    for (int start = 0; start < 2; ++start) {
        Start();
        Run(10);
        EXPECT_FALSE(ChoosePlayerProgressionPopup::Instance()) << "either choice would delete a game";
        EXPECT_NE(Account().UserId(), bob.id);
        EXPECT_EQ(player.CurrentMatchThreeLevel, 12);
        EXPECT_FALSE(SignIns::Get().IsSignedInWithGoogle()) << "the next sign-in must ask who the player is";
    }
}

TEST_F(AccountScreensTest, DeletingTheProfileElsewhereSignsThePlayerOut) {
    Simulation::SetReply("facebook", "ann");
    OpenSignIn().OnFBLoginButton();
    Run(4);
    ASSERT_TRUE(IsLinked("facebook"));
    kit::TestClient otherDevice;
    // The other device acts with the same session, so it deletes the very account that is open
    // here.
    otherDevice.token = Session().authIdentityToken.Token;
    ASSERT_EQ(otherDevice.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    // Facebook would still answer with Ann. Neither the first start nor the second may use that to
    // sign in again: a new guest with a fresh name plays on.
    for (int start = 0; start < 2; ++start) {
        Start();
        Run(5);
        EXPECT_NE(Account().UserId(), guest);
        EXPECT_TRUE(Account().IsAnonymous());
        EXPECT_TRUE(Account().IsProfileLoaded());
        EXPECT_FALSE(SignIns::Get().IsSignedInWithFacebook());
        EXPECT_TRUE(player.PlayerName.Get().starts_with("Guest"));
    }
}

TEST_F(AccountScreensTest, DeletedProfileLeavesNothingAndANewGuestPlays) {
    player.CurrentMatchThreeLevel = 7;
    // A mark that no part of the account depends on. It shows that the deletion clears the
    // preferences as a whole.
    Preferences::SetInt("SomeMark", 1);
    Simulation::SetReply("google", "ann");
    OpenSignIn().OnGoogleLoginButton();
    Run(4);
    // The server is asked first, and the local data may only go after it has agreed. With the
    // refusal, link and level 7 must remain.
    services.SetBehaviour("503", "/v1.0/gdpr/delete");
    OpenSettings().OnDeleteProfile();
    On<BasePopup>(CONFIRMATION_POPUP);
    Press("Frame/Yes");
    On<BasePopup>(NO_INTERNET_POPUP);
    EXPECT_TRUE(IsLinked("google")) << "the backend refused, so nothing was deleted";
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    services.SetBehaviour("up");
    OpenSettings().OnDeleteProfile();
    On<BasePopup>(CONFIRMATION_POPUP);
    Press("Frame/Yes");
    On<BasePopup>(ONE_ACTION_POPUP);
    EXPECT_FALSE(Preferences::Has("SomeMark"));
    EXPECT_EQ(RememberedLinks::LinkedAccount().Get(), "");
    EXPECT_EQ(player.CurrentMatchThreeLevel, 1);
    ExpectRestartWithNewGuest(guest);
}

}  // namespace
}  // namespace brisklane
