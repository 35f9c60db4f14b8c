#include "tests/kit/WorldTest.h"

#include <cstdlib>
#include <unistd.h>

#include "engine/core/Content.h"
#include "engine/core/Random.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "foundation/Settings.h"

namespace kit {

using namespace engine;

namespace {

constexpr unsigned longestTest = 600;  // seconds

// The data folders of the running test. Delete them at its very end, because some objects write there when they are
// destroyed.
std::vector<std::filesystem::path> dataFolders;

// Resets the process after each test, because many tests share one. Ends the process if a test hangs.
struct NewProcess : testing::EmptyTestEventListener {
    NewProcess() {
        testing::UnitTest::GetInstance()->listeners().Append(this);
        // Tests read English texts, and choose how to draw. The developer's desktop may be set up differently.
        for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG", "SDL_VIDEODRIVER", "SDL_VIDEO_ALLOW_SCREENSAVER",
                                     "SDL_RENDER_DRIVER", "SDL_RENDER_SCALE_QUALITY"})
            unsetenv(variable);
        brisklane::Settings::IgnoreBuiltInServers();
    }
    void OnTestStart(const testing::TestInfo&) override { alarm(longestTest); }
    void OnTestEnd(const testing::TestInfo&) override {
        alarm(0);
        ResetSingletons();
        Content::SetRoot();
        std::error_code ignored;
        for (const auto& folder : dataFolders) std::filesystem::remove_all(folder, ignored);
        dataFolders.clear();
    }
};
const auto& newProcess = *new NewProcess;  // deleted by the test framework

}  // namespace

LogRecorder::LogRecorder() : stop(AddDiagnosticSink([this](const LogLine& line) { lines.push_back(line); })) {}
LogRecorder::~LogRecorder() { stop(); }

int LogRecorder::Count(std::string_view part) const {
    return static_cast<int>(std::count_if(
        lines.begin(), lines.end(), [part](const LogLine& line) { return line.text.find(part) != std::string::npos; }));
}

std::vector<std::string> LogRecorder::Errors() const {
    std::vector<std::string> errors;
    for (const LogLine& line : lines)
        if (line.severity == Severity::Error) errors.push_back(line.text);
    return errors;
}

std::vector<std::string> LogRecorder::Warnings() const {
    std::vector<std::string> warnings;
    for (const LogLine& line : lines)
        if (line.severity != Severity::Info) warnings.push_back(line.text);
    return warnings;
}

FreshData::FreshData() {
    dataFolders.push_back(folder);
    DataFolder::SetRoot(folder);
    Preferences::Reload();
}
FreshData::~FreshData() { Preferences::Reload(); }

int Rounds(int usual) {
    const char* wanted = std::getenv("BRISKLANE_SOAK");
    return wanted ? std::atoi(wanted) : usual;
}

WorldTest::WorldTest() {
    Clock::UseManualTime(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1) + std::chrono::hours(12));
    Clock::SetZone(std::chrono::minutes(0));
    Random::Rules().Seed(1);
    Random::Effects().Seed(2);
    static const DeviceFacts thisMachine = Device::Facts();
    Device::Facts() = thisMachine;
    Device::Facts().Internet = Reachability::LocalNetwork;
}

WorldTest::~WorldTest() {
    World::Clear();
    Display::Close();
}

void WorldTest::RunFrame(double seconds) {
    if (waitsForOutsideWork) MainQueue::WaitForOutsideWork(std::chrono::seconds(2));
    World::RunFrame(seconds);
}
void WorldTest::Run(double seconds) {
    for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 1e-6;) RunFrame();
}
void WorldTest::RunFrames(int count) {
    while (count-- > 0) RunFrame();
}
bool WorldTest::Await(const std::function<bool()>& holds, double frameSeconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    // Long frames wait longer. Otherwise, requests would time out before a busy machine can reply.
    const auto longestWait = std::chrono::milliseconds(std::max(100, static_cast<int>(frameSeconds * 2000)));
    while (!holds() && std::chrono::steady_clock::now() < end) {
        MainQueue::WaitForOutsideWork(longestWait);
        RunFrame(frameSeconds);
    }
    return holds();
}

void WorldTest::RunUntilDone(const TaskBase& task) {
    Await([&task] { return task.IsDone(); });
}

}  // namespace kit
