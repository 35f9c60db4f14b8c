/*
 * Tests which questions a player gets at a start of the game, what is kept of the answers, and
 * whom they reach. The FirstQuestionsTest cases script an age and an answer, call Start, and
 * compare the text it returns, such as "age terms service ", with the questions expected. They
 * then look at the stored consent, the profile and the reports to ads, which have to agree.
 * Regions, replies and clock moves are set before the Start they should affect, and later starts
 * in a test build on what earlier ones saved. ConsentRecordTest works below the dialogs, on the
 * record file and ConsentManager, and the last two tests check plain conversions.
 */
#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/ui/Button.h"
#include "game/interfaces/Consent.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/MainUI.h"
#include "privacy_growth/consent/AdvertisingId.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/DataProtection.h"
#include "privacy_growth/consent/GoogleUmpConsentProvider.h"
#include "privacy_growth/consent/TermsConditionsPopup.h"
#include "privacy_growth/consent/UIConsentHelper.h"
#include "privacy_growth/consent/WithdrawConsentPopup.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/SettingPopup.h"
#include "social/boards/LeaderboardsScreen.h"
#include "tests/kit/PlayerTest.h"
#include "tests/privacy_growth/FirstQuestionsTest.h"

namespace brisklane {
namespace {

// One row of the table below: the scripted age, region and answer, then the expected outcome.
// asked lists the questions in the order they appear, each followed by a space. An empty stored
// means that consent was never answered, which differs from a stored false.
struct Player {
    int age;
    const char* region;
    bool yes;
    const char* asked;
    Consented stored;
};
class EveryPlayer : public FirstQuestionsTest, public testing::WithParamInterface<Player> {};

// Age 16 is the limit: at 15 the questions end after the age and nothing is stored, while at 16
// the terms and a consent question follow. The region picks the kind of consent question,
// "service" for DE and "game" for US. A refusal leads to the same questions as an agreement and is
// stored as false.
INSTANTIATE_TEST_SUITE_P(Privacy, EveryPlayer,
                         testing::Values(Player{15, "DE", true, "age ", {}}, Player{15, "", true, "age ", {}},
                                         Player{16, "DE", true, "age terms service ", true},
                                         Player{30, "DE", false, "age terms service ", false},
                                         Player{30, "US", true, "age terms game ", true},
                                         Player{30, "", false, "age terms game ", false}));

TEST_P(EveryPlayer, IsAskedOnceWhatAgeAndRegionRequire) {
    const Player& one = GetParam();
    services.Execute(std::string("region ") + one.region);
    EXPECT_EQ(Start("presplash", one.age, one.yes), one.asked);
    for (const char* otherRegion : {one.region, "DE", ""}) {
        EXPECT_EQ(Stored(), one.stored);
        // The qualified name is needed because the struct Player above hides the other Player
        // inside this unnamed namespace.
        EXPECT_EQ(brisklane::Player().GDPRConsent(), one.stored == true);
        EXPECT_EQ(ReportedToAds(), one.stored == true);
        if (otherRegion != one.region) break;
        Preferences::Reload();  // the process was killed
        // Uses another age and the opposite answer, so a question that is wrongly repeated would
        // change the stored values, which the next pass compares again.
        EXPECT_EQ(Start("splash", 40, !one.yes), "");
    }
}

TEST_F(FirstQuestionsTest, ConsentStaysWithdrawnUntilThePlayerAgreesAgain) {
    services.Execute("region DE");
    Start("presplash", 30, true);
    AnalyticsWrapper::PostBootstrapEnd("start", 1, "");  // the session is reported from now on
    int answered = 0;
    // Opens whichever dialog fits the current consent: the withdrawal popup while consent is
    // given, the service's question once it is refused. The callback holds a reference to
    // answered, so it must not run after the test has ended.
    const auto change = [&] {
        Consent::Get().Change([&answered] { ++answered; });
        Run(1);
    };
    change();
    // The cast to a reference throws if another popup is on top, so a wrong dialog ends the test
    // here.
    dynamic_cast<WithdrawConsentPopup&>(*PopupManager::Instance()->TopPopup()).OnYes();
    EXPECT_EQ(answered, 1);
    EXPECT_FALSE(ReportedToAds());
    // The scripted answer is yes, so asking again at this start would turn the refusal into an
    // agreement.
    EXPECT_EQ(Start("splash", 30, true), "");
    EXPECT_EQ(Stored(), false);
    EXPECT_EQ(ReportedConsent(), Value("Refused"));  // although the service still has the old consent

    change();
    EXPECT_EQ(AnswerDialog(true), "service ");
    RunFrame();
    EXPECT_EQ(answered, 2);
    EXPECT_EQ(Stored(), true);
    EXPECT_TRUE(brisklane::Player().GDPRConsent());
    EXPECT_TRUE(ReportedToAds());
    EXPECT_EQ(ReportedConsent(), Value("Given"));
}

TEST_F(FirstQuestionsTest, ChildIsAskedOnlyForTheAge) {
    Simulation::SetReply("tracking", "authorized");  // a device that asks about tracking
    services.Execute("region DE");
    EXPECT_EQ(Start("presplash", 15, true), "age ");
    EXPECT_EQ(CountCalls("tracking"), 0);
    EXPECT_EQ(CountCalls("consent"), 0);
    EXPECT_EQ(CountCalls("advertising_id"), 0);
    DeletePlayerData();
    // The same setup with an adult proves that the zero counts above come from the age, not from
    // the simulated device. The counts of 1 cover both starts.
    EXPECT_EQ(Start("splash", 30, true), "age terms service ");
    EXPECT_EQ(CountCalls("tracking"), 1);
    EXPECT_EQ(CountCalls("advertising_id"), 1);
}

TEST_F(FirstQuestionsTest, ChildIsAskedTheOtherQuestionsAtSixteen) {
    Start("presplash", 15, true);
    // The player entered 15. After 200 days no full year has passed, so nothing is asked; after
    // 400 days the player is 16 and gets the questions left out before. The friends tab has to
    // follow the same limit.
    for (const char* asked : {"", "terms game "}) {
        Clock::MoveWallClock(std::chrono::days(200));
        EXPECT_EQ(Start("splash", 40, true), asked);
        MainUI::Instance()->RiderctToScreen(eGameScreens::LEADERBOARD);
        EXPECT_EQ(LeaderboardsScreen::Instance()->friendsTab->IsActive(), asked != std::string_view());
    }
    Consent::Get().Reset();  // another player has used the device
    EXPECT_EQ(Start("splash", 40, true), "");
    EXPECT_FALSE(Consent::Get().IsCoppaUser());

    // The player has entered 16 on a new phone, before the profile arrived there.
    const std::string entered = CustomDataManager::Instance()->GetString("PlayerAgeEntered", "");
    ConsentManager::Instance().SetAge(16);
    // Puts back the date read before SetAge, so the profile holds the old date while the age was
    // entered just now. Neither date may make the player a child again or bring back a question.
    CustomDataManager::Instance()->SetString("PlayerAgeEntered", entered);
    EXPECT_EQ(Start("splash", 40, true), "");
    EXPECT_FALSE(Consent::Get().IsCoppaUser());
}

// The older of the two dates has to win, wherever it was saved. 800 days contain two full years,
// so 15 becomes 17; taking yesterday's date in the second case would leave the player at 15.
TEST_F(FirstQuestionsTest, ChildGrowsUpAfterAnUpdate) {
    Start("presplash", 15, true);
    const UtcTime yesterday = Clock::UtcNow() - std::chrono::days(1);
    const UtcTime twoYearsAgo = Clock::UtcNow() - std::chrono::days(800);
    const struct {
        const char* what;
        std::optional<UtcTime> inProfile;
        UtcTime enteredOnDevice;
    } cases[] = {
        {"an earlier version has saved the date only on the device", std::nullopt, twoYearsAgo},
        {"an earlier version has changed the date", twoYearsAgo, yesterday},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        Saved<int>("PlayerSelectedAge") = 15;
        Saved<std::optional<UtcTime>>("PlayerAgeEntered") = one.inProfile;
        const ConsentData device{.age = 15, .registrationDate = DateTime{one.enteredOnDevice, DateTime::Zone::Utc}};
        ReplaceFile(data.folder / "Quvo.Consent.ConsentDataKey", ToJson(device));
        Start("splash", 40, true);
        EXPECT_EQ(ConsentManager::Instance().GetData().GetCalculatedAge(), 17);
        // The age must still be 17 after the reset, so the start before it has to have kept the
        // older date somewhere that Reset does not clear.
        Consent::Get().Reset();  // another player has used the device
        Start("splash", 40, true);
        EXPECT_EQ(ConsentManager::Instance().GetData().GetCalculatedAge(), 17);
    }
}

// 800 days after entering 14 the player is 16. Each pass starts once with a wrong clock, moves it
// back by the same amount and starts again, so the error never adds up. Moves of -9000 and -2000
// days put the clock before the entry date, -100 leaves only one full year since then, and 9000
// adds decades. None of these may be saved as a new age or date.
TEST_F(FirstQuestionsTest, OneStartWithAWrongClockDoesNotChangeTheAge) {
    using std::chrono::days;
    Start("presplash", 14, true);
    Clock::MoveWallClock(days(800));
    Start("splash", 40, true);
    for (const days wrong : {days(-9000), days(-2000), days(-100), days(9000)}) {
        SCOPED_TRACE(wrong.count());
        Clock::MoveWallClock(wrong);
        Start("splash", 40, true);
        Clock::MoveWallClock(-wrong);
        Start("splash", 40, true);
        EXPECT_EQ(ConsentManager::Instance().GetData().GetCalculatedAge(), 16);
    }
}

// The entry date lies 9000 days ahead once the clock is right. A future date adds no years, so the
// player would stay 14 for more than two decades unless the date is corrected. Simply replacing
// any date ahead of the clock with the current one would pass here but break the test above, where
// -9000 days would then turn 16 into 38.
TEST_F(FirstQuestionsTest, ChildGrowsUpAlthoughTheClockWasAheadAtTheFirstStart) {
    Clock::MoveWallClock(std::chrono::days(9000));
    Start("presplash", 14, true);
    Clock::MoveWallClock(std::chrono::days(-9000));
    for (const int age : {14, 15, 16}) {
        Start("splash", 40, true);
        EXPECT_EQ(ConsentManager::Instance().GetData().GetCalculatedAge(), age);
        // 366 days complete a year even when it contains a leap day.
        Clock::MoveWallClock(std::chrono::days(366));
    }
}

TEST_F(FirstQuestionsTest, RefusalReachesEveryServiceImmediately) {
    Start("presplash", 30, true);
    AnalyticsWrapper::PostBootstrapEnd("start", 1, "");  // the session is reported from now on
    Run(1);
    const auto advertisingId = [] { return CustomDataManager::Instance()->GetString("IDFA", ""); };
    EXPECT_EQ(advertisingId(), AdvertisingIdHelper::Instance().Id());
    EXPECT_NE(advertisingId(), Device::UniqueId())
        << "the device's own id would identify players who withhold the advertising id";
    // Drops the calls of the start, so whatever is found below was caused by the refusal.
    Simulation::ForgetCalls();
    WithdrawConsentPopup::Open({}, {.forceOpen = true});
    Run(1);
    dynamic_cast<WithdrawConsentPopup&>(*PopupManager::Instance()->TopPopup()).OnYes();
    std::string calls;
    // Joins the calls into one text, so that a position in it stands for the order in which they
    // were made.
    for (const Simulation::Call& call : Simulation::Calls()) calls += call.ToJson();
    for (const char* part : {R"("call":"stopAllTracking")", R"("call":"setConsent","given":false)",
                             R"("call":"data processing","options":["LDU"])"})
        EXPECT_NE(calls.find(part), calls.npos) << part << " is not in " << calls;
    EXPECT_EQ(advertisingId(), "00000000-0000-0000-0000-000000000000");
    // The id must be overwritten before the session report goes out. If the zeros were never sent,
    // find returns npos, the largest value, and the comparison fails.
    EXPECT_LT(calls.find(R"("IDFA","value":"00000000-)"), calls.find("session_data"))
        << "the report of the refusal must not contain the advertising id: " << calls;
}

TEST_F(FirstQuestionsTest, WithoutAnAdNetworkNobodyIsAskedOrIdentified) {
    const std::string zeros = "00000000-0000-0000-0000-000000000000";
    const auto sentId = [this] {
        Run(1);
        return CustomDataManager::Instance()->GetString("IDFA", "");
    };
    Simulation::SetReply("ads", "empty");
    EXPECT_EQ(Start("presplash", 30, true), "age terms ");
    EXPECT_EQ(sentId(), zeros);
    Simulation::SetReply("ads", "");
    // Only the question left out earlier is asked now; age and terms are not repeated.
    EXPECT_EQ(Start("splash", 30, true), "game ");
    EXPECT_EQ(sentId(), AdvertisingIdHelper::Instance().Id());
    Simulation::SetReply("ads", "empty");
    // The agreement stays stored, but without ads the zeros have to be sent all the same.
    Start("splash", 30, true);
    EXPECT_EQ(sentId(), zeros) << "although the player had agreed";
    PopupManager::Open(eGamePopups::MAIN_SETTINGS, {}, {.forceOpen = true});
    Run(1);
    EXPECT_FALSE(
        dynamic_cast<SettingPopup&>(*PopupManager::Instance()->TopPopup()).consentButton->Object().IsActiveSelf());
}

// The dialog is still open when the player's data is deleted, and it is then answered with yes.
// That answer belongs to a player who is gone: the callback must not run, and the stored consent
// stays empty instead of becoming true or returning to the earlier false.
TEST_F(FirstQuestionsTest, AnswerToACancelledQuestionChangesNothing) {
    services.Execute("region DE");
    Start("presplash", 30, false);
    int answered = 0;
    EXPECT_TRUE(Consent::Get().Change([&answered] { ++answered; }));
    Run(1);
    DeletePlayerData();  // the player has left before answering
    EXPECT_EQ(AnswerDialog(true), "service ");
    Run(1);
    EXPECT_EQ(answered, 0);
    EXPECT_EQ(Stored(), std::nullopt);
    EXPECT_FALSE(ReportedToAds());
}

TEST_F(FirstQuestionsTest, PlayerCanTryAgainIfTheConsentServiceFails) {
    services.Execute("region DE");
    Start("presplash", 30, false);
    PopupManager::Open(eGamePopups::MAIN_SETTINGS, {}, {.forceOpen = true});
    Run(1);
    auto& settings = dynamic_cast<SettingPopup&>(*PopupManager::Instance()->TopPopup());
    Simulation::SetReply("consent", "failed");
    // The start has already called the service, so only an increase over this count shows that the
    // button made a new request.
    const long before = CountCalls("consent");
    settings.OnConsent();
    Run(1);
    EXPECT_GT(CountCalls("consent"), before);
    // The button has to be usable again after the failure, or the player could not repeat the
    // request while the popup is open.
    EXPECT_TRUE(settings.consentButton->interactable);
}

TEST_F(FirstQuestionsTest, ConsentDoesNotCountForTheNextPlayer) {
    Start("presplash", 30, true);
    EXPECT_TRUE(ReportedToAds());
    DeletePlayerData();
    EXPECT_EQ(Start("splash", 30, false), "age terms game ");
    EXPECT_FALSE(ReportedToAds());
    // Counts over both players: tracking is stopped exactly once, although the data is deleted and
    // the next player then refuses.
    EXPECT_EQ(std::ranges::count(Simulation::Calls(), "stopAllTracking", &Simulation::Call::name), 1);
}

// A failed consent service leaves the question unanswered, which is not a refusal, so the next
// start asks again. With the location check offline, the game's own question replaces the
// service's, although the region was set to DE.
TEST_F(FirstQuestionsTest, FailingServiceDoesNotBlockTheGame) {
    services.Execute("region DE");
    Simulation::SetReply("consent", "failed");
    EXPECT_EQ(Start("presplash", 30, true), "age terms ");
    EXPECT_EQ(Stored(), std::nullopt);
    Simulation::SetReply("consent", "");
    services.SetBehaviour("offline", "/location_check");
    EXPECT_EQ(Start("splash", 30, true), "game ");
    EXPECT_EQ(Stored(), true);
}

TEST_F(FirstQuestionsTest, TestersCanChangeThePlayersAge) {
    Start("presplash", 30, true);
    PopupManager::Open(PopupNamed("AGE_POPUP"), {}, {.forceOpen = true});
    Run(1);
    UIConsentAgeHelper& ages = *PopupManager::Instance()->TopPopup()->Object().Get<UIConsentAgeHelper>();
    ages.SetAge(9);
    // An age below the limit stops the reports without erasing the agreement: they resume at 31
    // with no new question.
    EXPECT_FALSE(ReportedToAds());
    EXPECT_TRUE(Consent::Get().IsCoppaUser());
    ages.SetAge(31);
    EXPECT_TRUE(ReportedToAds());
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    EXPECT_EQ(Start("splash", 40, false), "");
    EXPECT_EQ(ConsentManager::Instance().GetData().GetCalculatedAge(), 31);
}

// Tests the saved record without any dialogs. Read overwrites the file and makes the manager load
// it; its result refers to the manager's data, so check it before the next Read.
class ConsentRecordTest : public kit::PlayerTest {
protected:
    const ConsentData& Read(const std::string& text) {
        ReplaceFile(path, text);
        ConsentManager::Instance().Load();
        return ConsentManager::Instance().GetData();
    }
    const std::filesystem::path path = data.folder / "Quvo.Consent.ConsentDataKey";
};

// Only whole years since the entry date count, and the limit is again 16. For example, 25 entered
// on 2024-02-28 gives 27, but on 2024-03-02 gives 26. Calendar days decide, not hours: 23:00 on
// 2025-03-01 already counts as a year. A future date adds nothing, and neither does the one in
// 2000. Ages 0, 199 and null give -1, which is treated as a child.
TEST_F(ConsentRecordTest, AgeIncreasesWithTheYears) {
    struct Case {
        const char* age;
        const char* entered;  // today is 2026-03-01
        int calculated;
        bool isChild;
    };
    for (const Case& one :
         {Case{"25", "2024-02-28T00:00:00Z", 27, false}, Case{"25", "2024-03-02T00:00:00Z", 26, false},
          Case{"15", "2025-03-01T23:00:00Z", 16, false}, Case{"15", "2025-03-02T00:00:00Z", 15, true},
          Case{"40", "2030-01-01T00:00:00Z", 40, false}, Case{"9", "2000-01-01T00:00:00Z", 9, true},
          Case{"0", "2010-01-01T00:00:00Z", -1, true}, Case{"199", "2020-01-01T00:00:00Z", -1, true},
          Case{"null", "2020-01-01T00:00:00Z", -1, true}}) {
        SCOPED_TRACE(std::string(one.age) + " " + one.entered);
        // The key "more" checks that an unknown field does not stop the record from loading.
        const ConsentData& record = Read(std::string("{\"gdprConsent\":null,\"more\":1,\"registrationDate\":\"") +
                                         one.entered + "\",\"age\":" + one.age + "}");
        EXPECT_EQ(record.GetCalculatedAge(), one.calculated);
        EXPECT_EQ(record.IsCoppaUser(), one.isChild);
    }
}

TEST_F(ConsentRecordTest, ProfileReplacesALostOrDamagedFile) {
    player.UserAge = 34;
    player.SetGDPRConsent(false);
    ConsentManager& manager = ConsentManager::Instance();
    // Resolvers are tried in the order they are added. One that throws and one that returns
    // nothing are passed over, ConsentMigrator supplies the profile's 34 and the refusal, and the
    // 50 after it must not be used.
    manager.AddResolver([]() -> std::optional<ConsentData> { throw Exception("out of order"); });
    manager.AddResolver([]() -> std::optional<ConsentData> { return {}; });
    manager.AddResolver(ConsentMigrator);
    manager.AddResolver([]() -> std::optional<ConsentData> { return ConsentData{.age = 50}; });
    // The text breaks off inside the object, so it cannot be parsed. Loading has to write the
    // recovered record back to the file, dated today.
    Read("{\"age\": 2");
    EXPECT_EQ(ReadFile(path), R"({"age":34,"registrationDate":"2026-03-01T12:00:00Z","gdprConsent":false})");
}

// Agreeing needs a known age of at least 16, and a rejected attempt leaves the consent unanswered.
// Refusing is possible at 15 and does not prevent agreeing later.
TEST_F(ConsentRecordTest, OnlyPlayersOfTheRequiredAgeCanAgree) {
    ConsentManager& manager = ConsentManager::Instance();
    EXPECT_THROW(manager.SetGdprConsent(true), NotAllowedException);
    manager.SetAge(15);
    EXPECT_THROW(manager.SetGdprConsent(true), NotAllowedException);
    EXPECT_EQ(manager.GetData().gdprConsent, std::nullopt);
    manager.SetGdprConsent(false);
    manager.SetAge(16);
    manager.SetGdprConsent(true);
    EXPECT_EQ(manager.GetData().gdprConsent, true);
}

TEST_F(ConsentRecordTest, AdvertisingIdIsWithheldForChildrenAndAfterARefusal) {
    ConsentManager& manager = ConsentManager::Instance();
    // The request returns true when the id is withheld. It throws while no age is set, and at 16
    // an unanswered consent does not withhold the id; only the refusal does.
    const auto isWithheld = [&manager] { return manager.RequestAdvertisingIdentifierAsync([](auto...) {}); };
    EXPECT_THROW(isWithheld(), InvalidOperationException);
    manager.SetAge(15);
    EXPECT_TRUE(isWithheld());
    manager.SetAge(16);
    EXPECT_FALSE(isWithheld());
    manager.SetGdprConsent(false);
    EXPECT_TRUE(isWithheld());
}

TEST_F(ConsentRecordTest, AdvertisingIdThatArrivesAfterARefusalIsIgnored) {
    ConsentManager& manager = ConsentManager::Instance();
    manager.SetAge(30);
    PublishAdvertisingId();
    manager.SetGdprConsent(false);
    // Both requests are made before Run, so the real id asked for first can still arrive after the
    // refusal. It must not replace the zeros.
    PublishAdvertisingId();
    Run(1);
    EXPECT_EQ(Store().GetString("IDFA", ""), "00000000-0000-0000-0000-000000000000");
}

// Compares whole texts, so renaming or reordering a field fails here. A job that is absent is
// written as null, not left out.
TEST(DataProtection, JobsHaveTheFormatOfTheService) {
    EXPECT_EQ(ToJson(DeleteDataRequest{"a", "g"}), R"({"idfa":"a","gaid":"g"})");
    EXPECT_EQ(ToJson(DataProcessingResponse{true, 200, "{}"}),
              R"({"IsSuccess":true,"StatusCode":200,"RawResponse":"{}","job":null})");
    const std::string text = R"({"IsSuccess":false,"StatusCode":0,"RawResponse":"","job":{"kind":2,"state":1,)"
                             R"("url":"u","CreatedAt":"2026-03-01T00:00:00Z","EndedAt":"2026-03-02T00:00:00Z"}})";
    const auto response = FromJson<DataProcessingResponse>(text);
    EXPECT_EQ(ToJson(response), text);
    // The two jobs come from separate parses, so they are equal only if the comparison looks at
    // their content.
    EXPECT_EQ(response.Job, FromJson<DataProcessingResponse>(text).Job);
}

// The cases fit a rule in which only characters three to six count: "1100001111" has zeros there
// and gives false, while a 1 in third or sixth place is enough. A strange character after the
// sixth is ignored, but in third place, as in "01x", it throws.
TEST(Consent, OneOfFourPurposesIsEnough) {
    for (const auto& [purposes, consents] : std::initializer_list<std::pair<const char*, bool>>{
             {"", false}, {"1100001111", false}, {"0010000000", true}, {"000001", true}, {"00000011111x", false}})
        EXPECT_EQ(HasGameConsent(purposes), consents) << purposes;
    EXPECT_THROW(HasGameConsent("01x"), ArgumentException);
}

}  // namespace
}  // namespace brisklane
