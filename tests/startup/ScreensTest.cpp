/*
 * Starts the whole game with a new profile and no connection, and plays it much as a user would,
 * by looking for visible elements and tapping where they are. WaitFor() runs frames until an
 * element has stayed in view, Press() waits in the same way before it taps, and WaitForLevel()
 * waits for the board. Where playing would take too long, tests set the level's status, the
 * player's data or the profile file directly, then check the screens and the error log. Loading
 * the scene "presplash" begins a start, and "splash" a restart.
 */
#include <algorithm>
#include <boost/core/demangle.hpp>
#include <filesystem>
#include <set>

#include "analytics/mirror/FirebaseApplication.h"
#include "app/NewProfile.h"
#include "board/LevelManager.h"
#include "board/goals/Score.h"
#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/core/ServiceInterface.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "foundation/build/DebugBuild.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/profile/ProfileFile.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "game/sound/MusicBase.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/MainUI.h"
#include "store/ads/AdsManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/UiTest.h"
#include "tests/kit/UnreadableFile.h"

namespace brisklane {

namespace {

// Names are relative to the folder, without extension and with forward slashes:
// templates/popups/CHEAT_POPUP.xml gives popups/CHEAT_POPUP. They are sorted because the
// iterator's order is unspecified.
std::vector<std::string> NamesBelow(const std::string& folder) {
    std::vector<std::string> names;
    const std::filesystem::path root = Content::Root() / folder;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root))
        if (file.path().extension() == ".xml")
            names.push_back(std::filesystem::relative(file.path(), root).replace_extension().generic_string());
    std::ranges::sort(names);
    return names;
}

// Templates may call functions of the object that uses them. Such an error is fine if any component has the function.
bool IsExpectedError(const std::string& error) {
    // If the error says has the function "Close(1)", the name starts after the quote and ends
    // before the bracket, which leaves Close. A closing quote ends it too. An error without this
    // phrase counts as real.
    constexpr std::string_view complaint = "has the function \"";
    const std::size_t at = error.find(complaint);
    if (at == error.npos) return false;
    const std::size_t start = at + complaint.size();
    const std::string function = error.substr(start, error.find_first_of("(\"", start) - start);
    return std::ranges::any_of(ComponentType::Names(), [&function](std::string_view name) {
        return ComponentType::Find(name)->FindFunction(function) != nullptr;
    });
}

// The whole game, played offline.
class ScreensTest : public kit::UiTest {
protected:
    ScreensTest() {
        CreateNewProfile(30);
        Device::SetOffline(true);
        FirebaseApplication::Init();
        waitsForOutsideWork = true;
    }
    // The setting is static and outlives the fixture, so it is reset for later tests in the same
    // process.
    ~ScreensTest() override { Device::SetOffline(false); }

    // Matches a part of the text or a name in the path, and the first hit wins, so "Level 2" would
    // also find "Level 21". The pointer leads into the given vector and is valid only as long as
    // that lives. IsVisible() can pass a temporary because it just compares with null.
    static const VisibleElement* Find(const std::vector<VisibleElement>& elements, std::string_view text) {
        const auto found = std::ranges::find_if(elements, [text](const VisibleElement& one) {
            return one.text.find(text) != std::string::npos || IsNamed(one.path, text);
        });
        return found == elements.end() ? nullptr : &*found;
    }
    // Leaves out the errors of requests, because there is no connection.
    std::vector<std::string> Errors() const {
        std::vector<std::string> errors = log.Errors();
        std::erase_if(errors,
                      [](const std::string& one) { return one.starts_with("auth: ") || one.starts_with("pylon: "); });
        return errors;
    }
    static bool IsVisible(std::string_view text) { return Find(FindVisibleElements(), text) != nullptr; }
    // Also skips dialogues.
    void WaitFor(std::string_view text) {
        // The element must stay in view for 30 frames in a row. One frame without it sets the
        // count back to 0, so something that flashes by doesn't end the wait. After 1200 frames
        // the check below still accepts an element that is visible at that moment.
        for (int frame = 0, seen = 0; frame < 1200 && seen < 30; ++frame) {
            const std::vector<VisibleElement> elements = FindVisibleElements();
            if (const VisibleElement* skip = Find(elements, "Stage/Skip")) Tap(skip->screenPoint);
            seen = Find(elements, text) ? seen + 1 : 0;
            RunFrame();
        }
        ASSERT_TRUE(IsVisible(text)) << text << ", but " << testing::PrintToString([] {
            std::vector<std::string> seen;
            for (const VisibleElement& one : FindVisibleElements())
                seen.push_back(one.text.empty() ? one.path : one.text);
            return seen;
        }());
        Run(0.5);
    }
    void Press(std::string_view text) {
        WaitFor(text);
        // Searches again because the element may have moved since the wait. A failed ASSERT leaves
        // only WaitFor() and not this method, which is why the element can be missing here.
        const std::vector<VisibleElement> elements = FindVisibleElements();
        if (const VisibleElement* seen = Find(elements, text)) Tap(seen->screenPoint);
    }
    void WaitForLevel() {
        for (int frame = 0; frame < 1200; ++frame) {
            if (LevelManager::Instance() && LevelManager::Instance()->gameStatus() == GameState::Playing) return;
            RunFrame();
        }
        FAIL() << "the level did not start";
    }
};

// Popups may also come from the game server. If something is missing in one, it may be missing on the screen, but the
// game must not crash.
TEST_F(ScreensTest, ComponentsDontCrashOnIncompleteObjects) {
    for (const std::string_view name : ComponentType::Names()) {
        try {
            BuildObject(ParseMarkup("<object><" + std::string(name) + "/></object>", "alone")).Destroy();
        } catch (const Exception&) {
        }
        // An Exception is an accepted outcome. When one is thrown, Destroy() is not reached, so
        // this removes what may be left before the next component.
        World::Clear();
    }
}

TEST_F(ScreensTest, AllScenesAndTemplatesLoadWithoutErrors) {
    Scenes::ReplaceAll("presplash");  // other scenes need what it loads
    WaitFor("PlayNormal");
    for (const std::string& name : NamesBelow("scenes")) {
        Scenes::ReplaceAll(name);
        RunFrames(3);
        EXPECT_EQ(Errors(), std::vector<std::string>()) << "scene " << name;
    }
    SceneObject& canvas = Build("<object><Canvas/></object>");
    for (const std::string& name : NamesBelow("templates")) {
        const WeakRef<SceneObject> made = CreateFromTemplate(name, &canvas);
        // These two must yield null unless this is a debug build, while other templates must yield
        // an object in both cases.
        const bool isForDevelopers = name == "popups/CHEAT_POPUP" || name == "popups/ENGINEER_POPUP";
        EXPECT_EQ(static_cast<bool>(made), IsDebugBuild() || !isForDevelopers) << name;
        // Destroying the object and running a frame come before the check, so their errors are
        // counted as well.
        if (made) made->Destroy();
        RunFrame();
        std::vector<std::string> errors = Errors();
        std::erase_if(errors, IsExpectedError);
        ASSERT_EQ(errors, std::vector<std::string>()) << "template " << name;
    }
    EXPECT_FALSE(log.Has("There is no image"));
}

// Without Register(), callers silently get neutral replies.
TEST_F(ScreensTest, RunningGameImplementsAllInterfaces) {
    // Collects the interfaces that the game has used without an implementation, with
    // brisklane::PlayerState as PlayerState. Types outside this namespace or in an anonymous one
    // are left out.
    const auto unimplemented = [] {
        std::set<std::string> names;
        for (const UsedService& service : UsedService::All())
            if (std::string name = boost::core::demangle(service.type.name());
                !service.exists() && name.starts_with("brisklane::") && name.find("anonymous") == name.npos)
                names.insert(name.substr(name.find("::") + 2));
        return names;
    };
    Scenes::ReplaceAll("presplash");
    WaitFor("PlayNormal");
    const std::set<std::string> ofLevels{"LevelAnalytics", "LevelCharacter", "LevelScreens", "LevelTutorial",
                                         "PlayerState"};
    std::set<std::string> atHome = ofLevels;
    if (!IsDebugBuild()) atHome.insert("EventCheats");
    // Compares the whole set, so a further interface without an implementation fails the test, and
    // so does one of the level's that already exists at the hub.
    EXPECT_EQ(unimplemented(), atHome);
    Press("PlayNormal");
    Press("LevelGoals/Play");
    WaitForLevel();
    for (const std::string& name : unimplemented()) EXPECT_FALSE(ofLevels.contains(name)) << name;
}

TEST_F(ScreensTest, GameRestartsInTheSameProcess) {
    Scenes::ReplaceAll("presplash");
    // The first round is a plain start. The second is cut off after 5 frames and 0.3 seconds and
    // begins anew.
    for (int start = 0; start < 2; ++start) {
        RunFrames(5);
        EXPECT_TRUE(Scenes::IsLoaded("splashbase"));
        if (start > 0) {  // restart again during the start-up
            Run(0.3);
            Scenes::ReplaceAll("splash");
        }
        Run(4);
        WaitFor("PlayNormal");
        // A second MainUI would be left over from an earlier start.
        EXPECT_EQ(Scenes::FindAll<MainUI>().size(), 1u);
        EXPECT_TRUE(NotificationManager::Instance());
        EXPECT_TRUE(PlayerSession::Instance());
        for (const char* gone : {"presplash", "splashbase", "splash"}) EXPECT_FALSE(Scenes::IsLoaded(gone)) << gone;
        Scenes::ReplaceAll("splash");
    }
    EXPECT_FALSE(log.Has("can't move"));
    EXPECT_EQ(Errors(), std::vector<std::string>());
}

// Restarts the game during different steps of the start-up.
TEST_F(ScreensTest, InterruptedStartDoesNotAffectTheNextOne) {
    // These numbers of frames cut the start-up at different points. The start that follows runs
    // through to the hub, where nothing may remain of the broken one.
    for (const int frames : {8, 10, 12, 14, 25}) {
        SCOPED_TRACE(frames);
        Scenes::ReplaceAll("presplash");
        RunFrames(frames);
        Scenes::ReplaceAll("splash");
        WaitFor("PlayNormal");
        EXPECT_EQ(Scenes::FindAll<MainUI>().size(), 1u);
        EXPECT_EQ(Errors(), std::vector<std::string>());
    }
}

TEST_F(ScreensTest, PlayerCanRetryReadingTheProgress) {
    const std::filesystem::path profile = data.folder / "data.bin";
    DataContainer saved = ReadProfile(ReadFile(profile).value(), ProfileLayout::Current);
    // The level marks this profile. Seeing "Level 7" at the end shows that the file was read after
    // all and that no new profile took its place.
    saved.DataItemList.push_back({"CurrentMatchThreeLevel", "7"});
    ReplaceFile(profile, WriteProfile(saved));
    {
        // Blocks the file until the end of this scope, so the first "Try again" must fail and the
        // one after the scope can succeed.
        const kit::UnreadableFile unreadable(profile);
        Scenes::ReplaceAll("presplash");
        WaitFor("Just a moment");
        Run(3);
        EXPECT_FALSE(IsVisible("PlayNormal"));
        Press("Try again");
        Run(0.5);
        WaitFor("Just a moment");
        PressBack();  // the question can't be closed
        WaitFor("Just a moment");
    }
    Press("Try again");
    WaitFor("Level 7");
}

TEST_F(ScreensTest, HomeScreenReportsThatSavingFails) {
    Scenes::ReplaceAll("presplash");
    WaitFor("PlayNormal");
    // Saving needs this name for a file, so a directory there makes it fail, and removing it lets
    // the next save through.
    const std::filesystem::path inTheWay = data.folder / "data.bin.new";
    std::filesystem::create_directory(inTheWay);
    Player().AddCoins(5, false, true);
    WaitFor("Not saved");
    Press("OK");
    Run(2);
    // The directory is still there, but the closed message must not come back by itself.
    EXPECT_FALSE(IsVisible("Not saved"));
    std::filesystem::remove(inTheWay);
    Player().AddCoins(5, false, true);
    RunFrames(2);
    PopupManager::Open(eGamePopups::DAILY_BONUS);
    WaitFor("Daily gift");
    std::filesystem::create_directory(inTheWay);
    Player().AddCoins(5, false, true);
    WaitFor("Not saved");  // doesn't wait for the other popup
}

TEST_F(ScreensTest, PlayerContinuesRetriesAndWinsTheFirstLevel) {
    Scenes::ReplaceAll("presplash");
    Press("PlayNormal");
    Press("LevelGoals/Play");
    WaitForLevel();
    UserData& player = Player();

    // Out of moves: buy more for coins, then give up and try again.
    const int coins = player.CoinsCount;
    LevelManager::Instance()->Limit = 0;
    LevelManager::Instance()->SetGameStatus(GameState::PreFailed);
    Press("Coins/Continue");
    WaitForLevel();
    EXPECT_GT(LevelManager::Instance()->Limit, 0);
    EXPECT_LT(player.CoinsCount, coins);
    LevelManager::Instance()->SetGameStatus(GameState::PreFailed);
    Press("Frame/Close");
    Press("Try again");
    Run(3);
    WaitForLevel();

    // All changes that a win brings must be saved together.
    const auto onDisk = [this] { return ReadFile(data.folder / "data.bin"); };
    const auto before = onDisk();
    int updates = 0;
    for (Event<>* update : {&player.OnLevelCompletion, &player.MainUIUpdateCallback})
        update->Add(WeakRef<WeakRefTarget>(LevelManager::Instance().Get()), [&] {
            ++updates;
            // While the events are raised, the win exists in memory only. A save between them
            // could leave half of it on disk if the game were killed.
            EXPECT_EQ(onDisk(), before);
        });
    LevelManager::Instance()->SetGameStatus(GameState::PreWinAnimations);
    EXPECT_EQ(updates, 2);
    // No frame runs after the win is set, so the save has to be finished when SetGameStatus()
    // returns.
    EXPECT_NE(onDisk(), before);
    WaitFor("Continue");
    Press("Continue");
    WaitFor("Daily gift");
    Press("Frame/Close");
    WaitFor("PlayNormal");
    EXPECT_TRUE(IsVisible("Level 2"));
    // The progress must be saved by now, even if the game is killed.
    const DataContainer saved = ReadProfile(ReadFile(data.folder / "data.bin").value(), ProfileLayout::Current);
    EXPECT_EQ(saved.GetValue("CurrentMatchThreeLevel"), "2");
    EXPECT_TRUE(std::filesystem::exists(data.folder / "preferences.json"));
    EXPECT_FALSE(LevelManager::Instance());
    EXPECT_EQ(Errors(), std::vector<std::string>());
}

TEST_F(ScreensTest, BrokenLevelLeadsBackToTheHub) {
    Scenes::ReplaceAll("presplash");
    Press("PlayNormal");
    // A board of size 0 can't be played, so the game has to return to the hub by itself.
    LevelManager::GivenText = "SIZE 0/0";
    Press("LevelGoals/Play");
    WaitFor("Loading...");
    for (int frame = 0; frame < 600 && !LevelManager::Instance(); ++frame) RunFrame();
    RunFrames(2);
    // The text is static and would replace the levels of later tests. It is cleared only after the
    // level has had time to read it.
    LevelManager::GivenText.clear();
    WaitFor("PlayNormal");
    EXPECT_FALSE(LevelManager::Instance());
}

TEST_F(ScreensTest, PauseMenuStopsAndLeavesTheLevel) {
    LocalDataManager::Instance().SkipFtue = true;  // tutorials can't be paused
    Scenes::ReplaceAll("presplash");
    Press("PlayNormal");
    Press("LevelGoals/Play");
    WaitForLevel();
    Press("Pause");
    WaitFor("Continue");
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Pause);
    Press("Continue");
    Run(0.5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);

    // The back button has to open the pause menu too, since "Leave" is pressed next.
    PressBack();
    Press("Leave");
    Press("Close");  // stay in the level
    Run(0.5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);

    Press("Pause");
    Press("Leave");
    WaitFor("You won't lose a life.");
    Press("Leave");
    WaitFor("Try again");
    Press("Close");
    WaitFor("PlayNormal");
    EXPECT_EQ(Errors(), std::vector<std::string>());
}

TEST_F(ScreensTest, AdAfterALevelPausesTheGameUntilItIsClosed) {
    Scenes::ReplaceAll("presplash");
    WaitFor("PlayNormal");
    Player().CurrentMatchThreeLevel = 20;
    kit::Edit(LoadedGameConfigurations::Instance().miscellaneousConfigs).AdsConfig.InterstitialDelayTimeOnSessionStart =
        0;
    // Called after the edit, so that the ads manager works with the changed delay.
    AdsManager::Instance()->OnConfigsLoaded();
    Press("PlayNormal");
    Press("LevelGoals/Play");
    WaitForLevel();
    Run(5);
    LevelManager::Instance()->SetGameStatus(GameState::PreWinAnimations);
    Press("Continue");
    WaitFor("SHOWING INTERSTITIAL");
    Run(3);
    EXPECT_EQ(Clock::TimeScale(), 0);
    Press("Close");
    WaitFor("Level 21");
    // Closing the ad has to restore both: time runs again, and the music is at its set volume.
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(MusicBase::Instance()->audioSource->Volume(), MusicBase::Instance()->MusicVolume());
    EXPECT_EQ(Errors(), std::vector<std::string>());
}

}  // namespace
}  // namespace brisklane
