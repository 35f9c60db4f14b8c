/*
 * Each benchmark builds a complete home screen in a Home object, drives it through the game's own
 * managers and reports how long the frames took. Only frames that go through Home::RunFrames are
 * recorded. Those run directly with World::RunFrame prepare a state and stay out of the results.
 * Game time advances by a sixtieth of a second per frame, however long the frame really takes.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/FrameTimes.h"
#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/data/DataFolder.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/config/ConfigManager.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/MainUI.h"
#include "progression/areas/AreaProgress.h"
#include "social/boards/LeaderboardManager.h"
#include "social/boards/LeaderboardsScreen.h"

// Measures the home screens on one core at 720 x 1280, with the software renderer: while nothing happens, while tabs
// change, and while popups open for the first time. Goal: no frame takes more than 16.7 ms.
namespace brisklane {
namespace {

constexpr double frame = 1.0 / 60;

// Owns everything that a home screen needs, and cleans up the shared world and display when it is
// destroyed. Since these are global, only one Home may exist at a time.
class Home {
public:
    Home() {
        World::Clear();
        Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
        // Comes before the managers are set up, so that they work with the temporary folder.
        DataFolder::SetRoot(folder.path);
        Display::Open(std::make_unique<HiddenWindow>(rendering));
        LanguageManager::Instance().LoadBuiltInTexts();
        SceneObject::Create("Profile").Add<CustomDataManager>();
        SceneObject::Create("Areas").Add<AreaProgress>();
        ConfigManager::Instance().InitConfigManager();
        LocalDataManager::Instance().Init();
        Scenes::Load("mural");
        Scenes::Load("mainui");
        SceneObject::Create("Camera").Add<Camera>().spare = true;  // the level has its own
        // Lets 200 / 60 = 3.3 seconds of game time pass, so that the work of starting is not
        // measured.
        for (int i = 0; i < 200; ++i) World::RunFrame(frame);
    }
    // The window writes to rendering through a reference, so the display has to close before the
    // members are destroyed.
    ~Home() {
        World::Clear();
        Display::Close();
    }
    void RunFrames(int count) {
        while (count-- > 0) {
            const auto begun = SteadyClock::now();
            World::RunFrame(frame);
            // Records the whole frame, game and drawing together.
            times.all.push_back(Since(begun));
        }
    }
    // Declared first, so it is destroyed after the other members.
    const TemporaryFolder folder;
    double rendering = 0;
    Times times;
};

void IdleHome(benchmark::State& state) {
    Home home;
    for (auto _ : state) home.RunFrames(1);
    home.times.Report(state, "frame");
}
// The fixed number of iterations also fixes how many frames the percentiles rest on. Of 300 sorted
// times, the 99% value is at index 0.99 * 299 = 296, the fourth slowest.
BENCHMARK(IdleHome)->Iterations(300)->Unit(benchmark::kMillisecond);

// Each tab gets half a second. The first round also contains the first visit to each of these
// tabs, which shows up in the highest value.
void TabsChange(benchmark::State& state) {
    Home home;
    for (auto _ : state)
        for (const eGameScreens screen : {eGameScreens::SHOP, eGameScreens::LEADERBOARD, eGameScreens::HOME}) {
            MainUI::Instance()->RiderctToScreen(screen);
            home.RunFrames(30);
        }
    home.times.Report(state, "frame");
}
BENCHMARK(TabsChange)->Iterations(5)->Unit(benchmark::kMillisecond);

// Includes the images of all areas.
void MapOpens(benchmark::State& state) {
    Home home;
    // Has to be set before the first visit to the map.
    CustomDataManager::Instance()->SetInt("CurrentAreaIndex", 3);
    for (auto _ : state)
        for (const eGameScreens screen : {eGameScreens::MAP, eGameScreens::HOME}) {
            MainUI::Instance()->RiderctToScreen(screen);
            home.RunFrames(60);
        }
    home.times.Report(state, "frame");
}
BENCHMARK(MapOpens)->Iterations(3)->Unit(benchmark::kMillisecond);

// Scrolls through thousands of rows, with a new one in nearly every frame.
void LongBoardScrolls(benchmark::State& state) {
    Home home;
    std::vector<LeaderboardUserData> rows;
    // Stars and levels fall as the rank number grows, so the rows are already in order. Rank 5000
    // still has 15000 stars and level 4000.
    for (int place = 1; place <= 5000; ++place)
        rows.push_back({.Rank = place,
                        .UserID = std::to_string(place),
                        .UserName = "Player " + std::to_string(place),
                        .TotalStars = 20000 - place,
                        .CurrentLevel = 9000 - place,
                        .ClanId = "team",
                        .ClanName = "Team " + std::to_string(place % 100)});
    PlayerLeaderboard& board = LeaderboardManager::Instance().World;
    board.Fetch();  // fails, because there is no server, so the rows below stay
    // Gives the request time to fail before the rows are filled in.
    for (int i = 0; i < 60; ++i) World::RunFrame(frame);
    board.Rows = std::move(rows);
    MainUI::Instance()->RiderctToScreen(eGameScreens::LEADERBOARD);
    // The screen must have been built before its content can be looked up below.
    for (int i = 0; i < 60; ++i) World::RunFrame(frame);
    SceneObject& content = *LeaderboardsScreen::Instance()->mainPanel->Find("Players/World/Rows/Rows/Content");
    for (auto _ : state) {
        content.SetPosition(content.Position() + Vec2{0, 130});
        home.RunFrames(1);
    }
    home.times.Report(state, "frame");
}
BENCHMARK(LongBoardScrolls)->Iterations(600)->Unit(benchmark::kMillisecond);

// Measures how long the player waits after a tap on Play in the goals popup, until the board can be played.
void LevelStarts(benchmark::State& state) {
    Home home;
    Scenes::Load("Loading");
    home.RunFrames(60);
    double waited = 0;
    for (auto _ : state) {
        LevelGoalsPopup::Open(LevelDifficulty::EASY);
        home.RunFrames(60);
        // Drops the frames in which the popup opened, so that the wait begins with the tap.
        home.times.all.clear();
        Scenes::FindFirst<LevelGoalsPopup>()->OnPlay();
        // The level may not exist yet in the first frames, so a missing one counts as not playing.
        const auto isPlaying = [] {
            const LevelManager* level = LevelManager::Instance().Get();
            return level && level->gameStatus() == GameState::Playing;
        };
        while (!isPlaying()) home.RunFrames(1);
        // A fast frame still lasts a sixtieth of a second for the player. So 5 ms count as 16.7
        // ms, while 40 ms count in full.
        for (const double time : home.times.all) waited += std::max(time, 1000 * frame);
        LoadingScreen::Instance()->LoadingAction(true, false);
        // Runs five seconds of game time that are not recorded.
        for (int i = 0; i < 300; ++i) World::RunFrame(frame);
    }
    state.counters["wait ms"] = benchmark::Counter(waited, benchmark::Counter::kAvgIterations);
    home.times.Report(state, "frame");
}
BENCHMARK(LevelStarts)->Iterations(1)->Unit(benchmark::kMillisecond);

// Each popup gets 40 frames to open and 40 to close, which makes 400 recorded frames. More than
// one iteration would mix in popups that had been opened before.
void PopupsOpen(benchmark::State& state) {
    Home home;
    for (auto _ : state)
        for (const eGamePopups popup : {eGamePopups::MAIN_SETTINGS, eGamePopups::LEVEL_GOALS, eGamePopups::LIVES_REFILL,
                                        eGamePopups::HELP_POPUP, eGamePopups::DAILY_BONUS}) {
            PopupManager::Open(popup);
            home.RunFrames(40);
            PopupManager::Instance()->TopPopup()->ClosePopup(false);
            home.RunFrames(40);
        }
    home.times.Report(state, "frame");
}
BENCHMARK(PopupsOpen)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brisklane
