/*
 * Plays the start of the game, from its first scene to the home screen, against a backend whose
 * behaviour the tests switch. A test usually starts once from "presplash", then changes something
 * around the game, such as the server, the profile or the published data, and starts again from
 * "splash" to check what the game makes of it. Singletons live on between the starts of one test,
 * so the order of the steps matters.
 */
#include "tests/startup/StartUpTest.h"

#include <boost/algorithm/string/replace.hpp>
#include <gmock/gmock.h>

#include "backend/session/QuvoBackendService.h"
#include "backend/wire/ProfileBody.h"
#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Publication.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/TutorialScripts.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/interfaces/Ads.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game_data/GamedataTools.h"
#include "sdk/Simulation.h"
#include "social/accounts/AccountReset.h"
#include "store/ads/test_suite/AdStartOptions.h"
#include "tests/kit/ChooseProgress.h"

namespace brisklane {
namespace {

TEST_F(StartUpTest, HomeScreenAppearsWhateverTheGameServerDoes) {
    Start("presplash");
    // The account of this first, undisturbed start is the reference: no later failure may leave
    // the game with a different userID.
    const std::string player = Session().userID;
    EXPECT_NE(player, "");
    EXPECT_LT(Start(), 2);
    constexpr double silentServices = 2 * 5 + 2;  // two timeouts, for account and profile, and a normal start
    const std::pair<const char*, double> behaviours[] = {
        {"offline", 2}, {"500", 2}, {"401", 2}, {"garbage", 2}, {"slow:30", silentServices}};
    for (const auto& [how, longest] : behaviours) {
        services.SetBehaviour(how);
        EXPECT_LT(Start(), longest) << how;
        EXPECT_EQ(Session().userID, player) << how;
    }
    // After all the failures a single start with a working server must be enough to sign in and
    // load the profile again.
    services.SetBehaviour("up");
    Start();
    EXPECT_TRUE(Session().Authenticated());
    EXPECT_TRUE(Session().isProfileLoaded);
}

TEST_F(StartUpTest, AdsAppearOnceCampaignsCanBeFetched) {
    // The ad service has nothing to offer, so only campaigns, the backfill enabled on the next
    // line, can make isReady true.
    Simulation::SetReply("ads", "empty");
    AdStartOptions{.hasBackfill = true}.Save();
    NetworkConnectionListener::Instance().Start(std::make_shared<HttpRequester>(Log()),
                                                std::make_shared<NCListenerSettings>());
    const auto isReady = [] { return RewardedAds::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems); };
    const char* first = "presplash";
    for (const char* trouble : {"500", "offline", "garbage"}) {
        SCOPED_TRACE(trouble);
        // Only the campaign request is disturbed. The other services keep working, so the start
        // itself stays normal.
        services.SetBehaviour(trouble, "/v1.0/crosspromo/match");
        // std::exchange returns the old value and stores the new one: the first round starts from
        // "presplash", the later ones from "splash".
        Start(std::exchange(first, "splash"));
        // Gives the game plenty of time to ask again while the trouble lasts. It must still not
        // claim to have a video.
        for (int second = 0; second < 100; ++second) RunFrame(1);
        EXPECT_FALSE(isReady());
        services.SetBehaviour("up", "/v1.0/crosspromo/match");
        EXPECT_TRUE(Await(isReady, 1));
    }
    Clock::SimulateSleep(std::chrono::days(15));  // the game stays open until its campaigns end
    // The answer directly after the jump in time is not checked. What counts is that a video
    // becomes available within the wait that follows.
    isReady();
    EXPECT_TRUE(Await(isReady, 1));
}

TEST_F(StartUpTest, FullDiskIsReportedOnceBeforeTheGameStarts) {
    // A directory cannot be opened for writing as a file, so taking this name is enough to break
    // the save.
    std::filesystem::create_directory(data.folder / "preferences.json.new");  // makes saving the preferences fail
    Preferences::SetInt("Something", 1);
    Preferences::Save();
    // Start is not used here because it waits for "splash" to go away, while the notice is
    // expected to hold the game there. It would run into its time limit and throw.
    Scenes::ReplaceAll("presplash");
    Run(5);
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
    auto* notice = Scenes::FindFirst<OneActionButtonPopup>();
    ASSERT_TRUE(notice);
    notice->button->pressed();
    ASSERT_TRUE(Await([] { return !Scenes::IsLoaded("splash"); }));
    // The disk problem still exists at this point, so a second notice would show up here if the
    // game reported it again.
    Run(3);
    EXPECT_FALSE(Scenes::FindFirst<OneActionButtonPopup>());
}

TEST_F(StartUpTest, StartWaitsUntilThePlayerHasChosenAProfile) {
    Start("presplash");
    // The reference is read again after the second start, so the test relies on the Player()
    // object outliving the change of scenes.
    Saved<int>& level = Player().CurrentMatchThreeLevel;
    level = 3;
    kit::TestClient otherDevice;
    // With the token of this session the other client writes to the same account, as a second
    // device of the player would.
    otherDevice.token = Session().authIdentityToken.Token;
    // Conflicts with this device on purpose: level 9 against the local 3, and a different device
    // as the last one that synchronised.
    const DataContainer played{{{"CurrentMatchThreeLevel", "9"},
                                {"TermsConditions", "OK"},
                                {"LastDataSyncDeviceId", "other"},
                                {"QuvoUserID", Session().userID}}};
    ASSERT_EQ(otherDevice.Post("/v1.0/profile", WriteProfileBody(played)), 200);

    // As with the full disk, Start would wait in vain, because the start has to stop until the
    // popup is answered.
    Scenes::ReplaceAll("splash");
    Run(5);
    EXPECT_TRUE(Scenes::IsLoaded("splash"));
    ASSERT_TRUE(ChoosePlayerProgressionPopup::Instance());
    // Choosing the server's side must replace the local level 3 with 9 and let the start go on.
    kit::ChooseProgress(ProgressionType::Server);
    Run(2);
    EXPECT_FALSE(Scenes::IsLoaded("splash"));
    EXPECT_EQ(level, 9);
}

TEST_F(StartUpTest, PublishedGameDataAppliesFromTheNextStart) {
    Start("presplash");
    const auto folder = data.folder / "new";
    // Takes the document the game has now, replaces the first match and puts the result in the
    // folder to publish. If the text to replace is missing, the document stays as it was and the
    // expectations below fail.
    const auto change = [&](const std::string& document, const char* from, const char* to) {
        ReplaceFile(folder / (document + ".json"),
                    boost::replace_first_copy(Content::Text("configs/" + document).value(), from, to));
    };
    // Keeps the JSON valid without knowing the old value, which moves to an unused key: "Cost": 5
    // would become "Cost": 7, "Was": 5.
    change("BOOSTERS_CONFIG", "\"Cost\": ", "\"Cost\": 7, \"Was\": ");
    change("LANGUAGES_CONFIG", R"("text_val":"Play")", R"("text_val":"Let's go")");
    change("APFTUE_SCRIPT_CONFIG", "\"MaxLevels\": ", "\"MaxLevels\": 81, \"Was\": ");
    // Levels and stages share their numbers. The second argument of GetLevelTextAsset selects
    // between them below: true for levels, false for stages.
    ReplaceFile(folder / "levels/1.txt", "a new level");
    ReplaceFile(folder / "stages/1.txt", "a new stage");
    server::ChangeGameData({.publish = folder}, DataFolder::Root() / "services", BackendSettings::Host());

    // The order matters: the online start can fetch the publication, and the offline start after
    // it must manage with what was kept on the device.
    for (const char* line : {"up", "offline"}) {
        services.SetBehaviour(line);
        Start();
        EXPECT_EQ(LoadedGameConfigurations::Instance().boosterConfig->BoosterList.front().Cost, 7) << line;
        EXPECT_EQ(LanguageManager::Instance().GetTextFromID("strPlay"), "Let's go") << line;
        EXPECT_EQ(LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels, 81) << line;
        EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(1, true), "a new level") << line;
        EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(1, false), "a new stage") << line;
    }
}

TEST_F(StartUpTest, PublishedGameDataAppliesUntilANewerRelease) {
    const auto built = Content::Root(), folder = data.folder / "new";
    // Always begins with the built document, whichever release is installed, so each variant
    // differs from it in one place only.
    const auto documentWith = [&](const std::string& document, const char* from, const char* to) {
        return boost::replace_first_copy(ReadFile(built / "configs" / document).value(), from, to);
    };
    const std::string boosters = "BOOSTERS_CONFIG.json", texts = "LANGUAGES_CONFIG.json";
    // Publishes whatever is in the folder plus a single text, then empties the folder. The next
    // publication therefore holds only its own text, and the earlier ones must survive it. Doubled
    // braces are literal braces for fmt.
    const auto publish = [&](const std::string& id, const char* text) {
        ReplaceFile(folder / texts, fmt::format(R"({{"languages":[{{"language":"English","keys":[
            {{"text_id":"{}","text_val":"{}"}}]}}]}})",
                                                id, text));
        server::ChangeGameData({.publish = folder}, DataFolder::Root() / "services", BackendSettings::Host());
        std::filesystem::remove_all(folder);
    };
    // The files of all releases are written now, so only the release dates tell which one is newer.
    const auto install = [&](const std::string& release, std::chrono::sys_days date) {
        const std::filesystem::path root = data.folder / release;
        if (!std::filesystem::exists(root)) {
            std::filesystem::create_directory(root);
            for (const auto& entry : std::filesystem::directory_iterator(built)) {
                const std::string name = entry.path().filename();
                // These two folders are copied because the test edits files in them; links would
                // pass the edits on to the built content. The rest is linked to save time, except
                // the date file, which each release gets for itself below.
                if (name == "configs" || name == "levels")
                    std::filesystem::copy(entry, root / name);
                else if (name != releaseDateFile)
                    std::filesystem::create_symlink(entry, root / name);
            }
            // The date is stored as whole seconds since 1970: 1 January 2026 becomes 1767225600.
            ReplaceFile(root / releaseDateFile,
                        std::to_string(std::chrono::sys_seconds(date).time_since_epoch().count()));
        }
        Content::SetRoot(root);
        return root;
    };
    using namespace std::chrono;
    // Each install also switches the content to its release, so "current" is in use afterwards.
    // Its date lies between the other two.
    const auto earlier = install("earlier", 2026y / 1 / 1), later = install("later", 2026y / 4 / 1),
               current = install("current", 2026y / 2 / 1);
    ReplaceFile(earlier / "configs" / boosters, documentWith(boosters, "\"Cost\": ", "\"Cost\": 3, \"Was\": "));
    ReplaceFile(earlier / "configs" / texts, documentWith(texts, R"("text_val":"Play")", R"("text_val":"Start")"));
    ReplaceFile(later / "configs" / boosters, documentWith(boosters, "\"Cost\": ", "\"Cost\": 9, \"Was\": "));
    ReplaceFile(later / "configs" / texts, documentWith(texts, R"("text_val":"Settings")", R"("text_val":"Options")"));
    ReplaceFile(later / "levels/1.txt", "its own");

    Start("presplash");
    // Goes out with the first publish call below, together with the two levels, because that call
    // sends the whole folder.
    ReplaceFile(folder / boosters, documentWith(boosters, "\"Cost\": ", "\"Cost\": 7, \"Was\": "));
    for (const char* level : {"1", "2"}) ReplaceFile(folder / "levels" / (std::string(level) + ".txt"), "a new level");
    publish("strPlay", "Let's go");
    publish("strSettings", "Setup");
    publish("strSpringTitle", "Spring");
    // The last publication is made with the later release in place, and its text is expected in
    // all three releases.
    Content::SetRoot(later);
    publish("strHome", "House");

    // The published cost 7 replaces the 3 of the earlier release but yields to the 9 of the later
    // one. Texts are judged one by one: a release keeps wording that differs from the built one,
    // such as "Start" or "Options", and takes the published wording elsewhere.
    const struct {
        std::filesystem::path release;
        int cost;
        const char *level, *play, *settings;
    } cases[] = {{earlier, 7, "a new level", "Start", "Setup"},
                 {current, 7, "a new level", "Let's go", "Setup"},
                 {later, 9, "its own", "Let's go", "Options"}};
    const LanguageManager& language = LanguageManager::Instance();
    for (const auto& [release, cost, level, play, settings] : cases) {
        SCOPED_TRACE(release);
        Content::SetRoot(release);
        ConfigManager::Instance().ConfigLoaded = false;  // as in a new process
        Start();
        EXPECT_EQ(LoadedGameConfigurations::Instance().boosterConfig->BoosterList.front().Cost, cost);
        EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(1, true), level);
        // Level 2 was published and no release changed it, so the new text applies everywhere.
        // Level 3 was not published and has to come from the release itself.
        EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(2, true), "a new level");
        EXPECT_TRUE(LocalDataManager::Instance().GetLevelTextAsset(3, true));
        EXPECT_EQ(language.GetTextFromID("strPlay"), play);
        EXPECT_EQ(language.GetTextFromID("strSettings"), settings);
        EXPECT_EQ(language.GetTextFromID("strHome"), "House");
    }
    // The later release is still installed from the last case, and there its own boosters won over
    // the published ones.
    for (const char* asked : {"BOOSTERS_CONFIG", "BOOSTERS_CONFIG published"})
        EXPECT_THAT(Finish(GamedataTools::DescribeDocument(asked)), testing::StartsWith("Static ")) << asked;
    // This text was published in English only, so German has to fall back to it.
    LanguageManager::Instance().ChangeLanguage("German");
    EXPECT_EQ(language.GetTextFromID("strSpringTitle"), "Spring");
}

TEST_F(StartUpTest, AppPlatformReceivesThePlayersExperiment) {
    // Compares the whole JSON text of a call, so the fields must be given in the same order. The
    // count also reveals a call that is made twice.
    const auto heard = [](const char* call) {
        return std::ranges::count(Simulation::Calls(), call, &Simulation::Call::ToJson);
    };
    // Must be set before the start, during which the game asks for its remote configuration.
    Simulation::SetReply("remoteconfig", R"({"experiment":"levels"})");
    Start("presplash");
    EXPECT_EQ(heard(R"({"service":"platform","call":"user_property","name":"experiment","value":"levels"})"), 1);
}

TEST_F(StartUpTest, RestartsLeaveNothingBehind) {
    Start("presplash");
    const std::function<void()> reasons[] = {[] {}, RestartGame,
                                             [] { LanguageManager::Instance().ChangeLanguage("German"); },
                                             [] { LanguageManager::Instance().ChangeLanguage("English"); }};
    // Forgets the calls made so far, so the second number covers only this restart. The first is
    // the number of root objects left in the scenes.
    const auto count = [this](const std::function<void()>& reason) {
        Simulation::ForgetCalls();
        reason();
        Start();
        return std::pair(Scenes::Roots().size(), Simulation::Calls().size());
    };
    // Goes through each kind of restart once before measuring, so that work done only the first
    // time does not distort the reference. It ends in English, as does every later round.
    for (const auto& reason : reasons) count(reason);
    const auto once = count(reasons[0]);
    // Three rounds of the four reasons: restart 6, for example, uses reasons[2], the change to
    // German. A leftover object or a repeated registration would make the numbers grow.
    for (int restart = 0; restart < 12; ++restart) EXPECT_EQ(count(reasons[restart % 4]), once) << restart;
}

}  // namespace
}  // namespace brisklane
