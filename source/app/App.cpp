#include "app/App.h"

#include <SDL.h>
#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <fmt/core.h>
#include <random>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

#include "analytics/Analytics.h"
#include "app/DesktopPrograms.h"
#include "app/EngineerTools.h"
#include "app/FirstScene.h"
#include "app/NewProfile.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "engine/core/Content.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Random.h"
#include "engine/data/DataFolder.h"
#include "engine/data/HostOverride.h"
#include "engine/data/Preferences.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Device.h"
#include "engine/device/MemoryWarning.h"
#include "engine/device/WindowInput.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/DisplayLoss.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioMixer.h"
#include "foundation/Settings.h"
#include "foundation/build/DebugBuild.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/profile/UnreadProfileKeys.h"
#include "game/texts/LanguageManager.h"
#include "level_screens/leaving/MenuPauseNew.h"
#include "playtest/OpenPlaytest.h"
#include "sdk/AnalyticsBridge.h"
#include "sdk/Simulation.h"

namespace brisklane {

namespace {

constexpr double frameSeconds = 1.0 / 60;
constexpr double idleFrameSeconds = 1.0 / 15;

constexpr const char* placeKey = "WindowPlace";
constexpr const char* maximizedKey = "WindowMaximized";
constexpr double secondsToSettle = 0.5;

// Checks whether the internet can be reached, now and from time to time.
void StartConnectionChecks() {
    NetworkConnectionListener& listener = NetworkConnectionListener::Instance();
    const auto checkDevice = [&listener](int = 0) {
        const bool isConnected = Device::InternetReachability() != Reachability::None;
        listener.SetNetworkStatus(isConnected ? NetworkStatus::ConnectedToOther : NetworkStatus::NoConnection);
    };
    checkDevice();
    listener.InternetChecked.Add(checkDevice);
    // Don't log failed requests: to the listener, they only mean that the game is offline.
    const Log log(LogChannels::Console("connection", LogLevel::None));
    listener.Start(std::make_shared<HttpRequester>(log), Settings::Fetch<NCListenerSettings>());
}

std::filesystem::path ProgramPath() { return std::filesystem::read_symlink("/proc/self/exe"); }

// An environment variable that tells a restarted process to delete its data folder at the end, because it is temporary.
constexpr const char* temporaryFolderVariable = "BRISKLANE_PASSED_FOLDER";

[[noreturn]] void RefuseFolder(const std::filesystem::path& folder, const std::error_code& reason) {
    throw Exception(fmt::format("Can't save your progress in {}: {}. {}", folder.string(), reason.message(),
                                reason == std::errc::no_space_on_device ? "Please free some space on the disk."
                                                                        : "Choose another folder with --data."));
}

void OpenDataFolder(const std::optional<std::filesystem::path>& wanted) {
    try {
        if (wanted) DataFolder::SetRoot(std::filesystem::absolute(*wanted));
        DataFolder::Root();
    } catch (const std::filesystem::filesystem_error& error) {
        RefuseFolder(error.path1(), error.code());
    }
}

// Returns false if the data folder already has a player.
bool CreatePlayer(int age, const std::vector<DataItem>& profile) {
    try {
        return CreateNewProfile(age, profile);
    } catch (const std::system_error& error) {
        RefuseFolder(DataFolder::Root(), error.code());
    }
}

// Prevents two games from using the same data folder, because they would overwrite each other's progress. The lock
// lasts until the process ends.
void LockDataFolder() {
    const int file = open((DataFolder::Root() / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        throw Exception("The game is already running");
}

volatile std::sig_atomic_t isEndSignalled = 0;

// Makes Ctrl+C, a closed terminal and a system shutdown end the game as if its player had closed it. A second signal of
// the same kind ends the process at once. SIGPIPE is ignored, so that printing to a closed pipe doesn't end the game.
void InstallSignalHandlers() {
    std::signal(SIGPIPE, SIG_IGN);
    for (const int kind : {SIGHUP, SIGINT, SIGTERM}) {
        struct sigaction action {};
        sigaction(kind, nullptr, &action);
        if (action.sa_handler == SIG_IGN) continue;  // the process was started to outlive its terminal
        action.sa_handler = [](int) { isEndSignalled = 1; };
        action.sa_flags = static_cast<int>(SA_RESETHAND);
        sigaction(kind, &action, nullptr);
    }
}

}  // namespace

App::App(const Options& asked) : options(asked) {
    InstallSignalHandlers();
    // Print warnings and errors even while the game's own log is switched off.
    AddDiagnosticSink([](const LogLine& line) {
        if (line.severity != Severity::Info && !IsLogEnabled()) std::fprintf(stderr, "%s\n", line.text.c_str());
    });
    OpenFolders();
    // Scripts are tests, so they must not use the servers of real players.
    if (options.IsInteractive())
        HostOverride::UseBuiltInSettings();
    else
        Settings::IgnoreBuiltInServers();
    // Run scripts in English unless --language is given, because they name buttons by their texts.
    if (!options.script.empty() || !options.language.empty()) Device::SetLocale(options.language);
    // Write to a log file only in an ordinary game. Developers who start a scene, a level or a script read the messages
    // in the terminal.
    const bool ordinary =
        !options.headless && options.script.empty() && options.level.empty() && options.scene == Options().scene;
    if (ordinary) log.emplace(DataFolder::Root());
    // Don't show players what leads nowhere: desktop games have no ad network and no support desk, and perhaps no
    // publisher with a store page and mail addresses. Debug builds and scripts simulate all of them.
    if (ordinary && !IsDebugBuild()) {
        Simulation::SetReply("ads", "empty");
        Simulation::SetReply("support", "none");
        Simulation::SetReply("browser", "real");
    }
    {
        // Engineers must see mistakes in options and settings, not only in the log file.
        const Finally stop{AddDiagnosticSink([this](const LogLine& line) {
            if (log && line.severity != Severity::Info) log->ShowInTerminal(line.text);
        })};
        SetUpPlayer();
        StartServer();
    }
    AppLinks::Instance().launch = options.link;

    const std::uint32_t seed = options.seed ? *options.seed : options.headless ? 1 : std::random_device()();
    Random::Rules().Seed(seed);
    Random::Effects().Seed(seed + 1);
    if (options.headless) {
        Clock::UseManualTime(options.now.value_or(Clock::UtcNow()));
        Display::Open(Screen::Headless(options.width, options.height));
    } else {
        if (options.now) Clock::SimulateSleep(*options.now - Clock::UtcNow());
        OpenWindow();
    }
    SceneObject& spareCamera = SceneObject::Create("SpareCamera");
    spareCamera.Add<Camera>().spare = true;
    spareCamera.KeepAcrossScenes();
    if (options.level.empty()) {
        OpenFirstScene(options.scene);
    } else {
        OpenPlaytest(options.level);
    }
    // Wait for the second frame, because the scene doesn't exist before.
    World::OnFrameStep(FrameStep::Notices, [second = Clock::Frame() + 2] {
        if (Clock::Frame() != second) return;
        StartAnalytics();
        StartConnectionChecks();
    });
    lastFrame = Clock::RealTime();
}

void App::OpenFolders() {
    if (!options.data && !options.script.empty()) temporaryFolder.emplace();
    OpenDataFolder(temporaryFolder ? temporaryFolder->path : options.data);
    if (options.data && std::getenv(temporaryFolderVariable)) temporaryFolder.emplace(DataFolder::Root());
    if (!options.level.empty()) UsePlaytestFolder();
    LockDataFolder();
}

void App::SetUpPlayer() {
    constexpr int ageOfScripts = 30;
    const int age = options.age.value_or(options.script.empty() ? 0 : ageOfScripts);
    if (age != 0 && CreatePlayer(age, options.profile))
        for (const DataItem& item : options.profile) UnreadProfileKeys::Instance().keys.insert(item.DataKey.value());
    else if (!options.profile.empty())
        LogWarning("--profile has no effect: {}",
                   age == 0 ? "it needs a new player with an --age" : "the data folder already has a player");
    if (!options.language.empty()) LanguageManager::Instance().OverrideLanguage(Device::Facts().Language);
    LanguageManager::Instance().LoadBuiltInTexts();  // now, because the window is empty until the first frame
}

// If the local game server can't start, play on as if the game were offline.
void App::StartServer() {
    WarnAboutUnknownSettingsFiles();
    CatchAndLog("starting the game server", [this] {
        if (!server::Services::NeedsRedirect(BackendSettings::Address())) return;
        localServer = std::make_unique<server::Services>(DataFolder::Root() / "services");
        localServer->RedirectHostsHere();
        Device::Facts().Internet = Reachability::LocalNetwork;  // the server also works without a network
    });
}

void App::OpenWindow() {
    WindowOptions windowOptions{
        .title = "Brisklane", .width = options.width, .height = options.height, .exact = options.sized};
    if (!options.sized) {
        windowOptions.last = WindowBounds::Read(Preferences::GetText(placeKey));
        windowOptions.maximized = Preferences::GetInt(maximizedKey) != 0;
    }
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // SDL_QUIT must only come from the system
    const auto open = [&windowOptions] {
        const WindowOpeningGuard opening([] { return isEndSignalled != 0; });
        return Screen::OpenWindow(windowOptions);
    };
    auto window = open();
    if (!window) throw Exception("Can't open a window: there is no display. Use --headless to play without one.");
    CatchAndLog("setting the window's icon",
                [&window] { window->SetIcon(DecodeImage(Content::Read("media/icon.png").value_or(""))); });
    Display::Open(std::move(window));
    OnDisplayLost([this] { ShutDown(); });
    if (options.script.empty()) UseDesktopPrograms();
    World::OnFrameStep(FrameStep::Notices, [this] { ReadWindow(); });
}

// Saves the window's size and position for the next start. While the window is maximised or in full screen, the
// previous ones stay saved, so that it can return to them.
void App::SaveWindowPlace() {
    windowSaveTime = never;
    const Screen* screen = Display::GetScreen();
    if (!screen || !screen->Window() || options.sized) return;
    Preferences::SetInt(maximizedKey, (SDL_GetWindowFlags(screen->Window()) & SDL_WINDOW_MAXIMIZED) != 0);
    if (const auto bounds = screen->BoundsToSave()) Preferences::SetText(placeKey, bounds->Write());
}

App::~App() { ShutDown(); }

void App::ShutDown() {
    // Pause first, as a phone does: the game plans its reminders and saves the time of leaving when it is paused.
    SetPaused(true);
    World::SendQuit();
    if (const auto cloud = CloudProfileDataManager::Instance()) cloud->FinishUploads();
    World::Clear();
    for (const std::string& key : UnreadProfileKeys::Instance().keys)
        LogWarning("--profile: the game never read the key {}", key);
    AnalyticsBridge::OnAppClosed();
    AudioMixer::CloseDevice();
    Display::Close();
    localServer.reset();
    temporaryFolder.reset();
}

void App::CloseWindow() {
    if (!MenuPauseNew::WarnBeforeQuitting()) Quit();
}

bool App::IsOver() const { return over || isEndSignalled || World::IsQuitRequested(); }

void App::ReadWindow() {
    UpdateTextInput(Display::GetScreen()->Window());
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        ReportInput(event);
        if (event.type == SDL_QUIT) over = true;
        if (event.type == SDL_APP_LOWMEMORY) MemoryWarning::Instance().given();
        if (event.type != SDL_WINDOWEVENT) continue;
        switch (event.window.event) {
            case SDL_WINDOWEVENT_CLOSE:
                CloseWindow();
                break;
            case SDL_WINDOWEVENT_MOVED:
                windowSaveTime = Clock::RealTime() + secondsToSettle;
                break;
            case SDL_WINDOWEVENT_MINIMIZED:
                SetPaused(true);
                break;
            case SDL_WINDOWEVENT_RESTORED:
                SetPaused(false);
                break;
            case SDL_WINDOWEVENT_SIZE_CHANGED:
                windowSaveTime = Clock::RealTime() + secondsToSettle;
                [[fallthrough]];
            case SDL_WINDOWEVENT_EXPOSED:
                Display::GetScreen()->Invalidate();
                break;
            case SDL_WINDOWEVENT_FOCUS_LOST:
                SetFocused(false);
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED:
                SetFocused(true);
                break;
            default:
                break;
        }
    }
    // Wait until the window has settled, because SDL reports a new size before it says that the window is maximised.
    if (Clock::RealTime() >= windowSaveTime) SaveWindowPlace();
}

// Reports changes only: a new window gets the focus at once, which must not count as the player's return.
void App::SetFocused(bool on) {
    if (std::exchange(focused, on) != on) World::SendFocused(on);
}

void App::SetPaused(bool on) {
    if (paused == on) return;
    paused = on;
    if (on) SaveWindowPlace();
    AudioMixer::SetPaused(on);
    // Once the app is in the background, the system may end the process right after these calls.
    SetFocused(!on);
    World::SendPaused(on);
    lastFrame = Clock::RealTime();
}

// True while the game needs its full frame rate, because the player is using it or a script is running. The screen is
// kept on during ads and purchases.
bool App::NeedsFullFrameRate() const {
    return focused || !options.script.empty() || Device::IsScreenKeptOn() ||
           (SDL_GetWindowFlags(Display::GetScreen()->Window()) & SDL_WINDOW_MOUSE_FOCUS);
}

void App::WaitForNextFrame() {
    // Limit the frame rate even if the display does, because some displays stop waiting, for example while the window
    // is covered.
    const double shortest = !NeedsFullFrameRate()                     ? idleFrameSeconds
                            : Display::GetScreen()->WaitsForDisplay() ? frameSeconds / 4
                                                                      : frameSeconds;
    const double left = lastFrame + shortest - Clock::RealTime();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

void App::RunFrame() {
    if (options.headless) {
        if (paused) throw InvalidOperationException("The app is in the background. Use \"resume\" to bring it back.");
        MainQueue::WaitUntilIdle(std::chrono::milliseconds(17));
        World::RunFrame(frameSeconds);
        return;
    }
    if (paused) {  // draw nothing in the background
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        ReadWindow();
        return;
    }
    WaitForNextFrame();
    const double now = Clock::RealTime();
    World::RunFrame(now - std::exchange(lastFrame, now));
    // Open the sound device after the first frame, so that the first image appears sooner.
    EnsureSoundDevice();
}

// Opens a sound device. Tries again later if there is none, because sound servers may start late or restart. Each
// attempt may delay a frame, so the pauses between attempts grow.
void App::EnsureSoundDevice() {
    constexpr double maxRetryDelay = 60;
    if (lastFrame < nextSoundAttempt || AudioMixer::HasDevice()) return;
    soundRetryDelay = AudioMixer::OpenDevice() ? minSoundRetryDelay : std::min(2 * soundRetryDelay, maxRetryDelay);
    nextSoundAttempt = lastFrame + soundRetryDelay;
}

void App::Restart() {
    const std::string program = ProgramPath().string();
    const std::filesystem::path data = options.level.empty() ? DataFolder::Root() : PlayersDataFolder();
    std::vector<std::string> arguments{program, "--data", data.string()};
    const auto add = [&arguments](std::string name, std::string value) {
        arguments.push_back(std::move(name));
        arguments.push_back(std::move(value));
    };
    if (options.sized) add("--size", fmt::format("{}x{}", options.width, options.height));
    if (options.headless) arguments.push_back("--headless");
    if (!options.script.empty()) add("--script", "-");
    if (!options.level.empty()) add("--level", options.level);
    if (options.age) add("--age", std::to_string(*options.age));
    if (LanguageManager::Instance().IsOverridden()) add("--language", options.language);
    if (options.seed) add("--seed", std::to_string(*options.seed));
    if (options.headless || options.now) add("--now", FormatUtcTime(Clock::UtcNow()));
    if (temporaryFolder) setenv(temporaryFolderVariable, "1", 1);
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    pointers.push_back(nullptr);
    log.reset();
    close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);  // close files that libraries left open
    execv(program.c_str(), pointers.data());
    throw Exception("Can't restart the game");
}

}  // namespace brisklane
