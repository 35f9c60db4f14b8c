/*
 * Plays the life of an app process for analytics tests and reads back what it left behind. Begin()
 * writes the settings files and then starts the pipeline, while Kill() tears down the state in
 * memory but leaves the data folder, so a restart finds the earlier events. Tests judge the result
 * by the files on the disk, through PendingEvents(), or by the recorded calls, through
 * PlatformCalls().
 */
#include "tests/analytics/AnalyticsTest.h"

#include "analytics/AnalyticsManager.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "sdk/AnalyticsBridge.h"
#include "sdk/Simulation.h"

using namespace brisklane;

AnalyticsTest::AnalyticsTest() { Kill(); }
AnalyticsTest::~AnalyticsTest() { Kill(); }

// The sources of new work stop first, then running work is waited for, and only then do the queue
// and the singletons go that it may still use.
void AnalyticsTest::Kill() {
    AnalyticsBridge::StopWorkerForAppRunning();
    World::Clear();
    WaitForWorkers();  // wait, because threads can't be killed
    MainQueue::Clear();
    ResetSingletons();
}

void AnalyticsTest::WaitForWorkers() {
    // Each turn ends when the workers are idle or have posted work to the main thread, which may give them more to do.
    for (int turn = 0; turn < 200; ++turn) {
        MainQueue::Run();
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(50));
    }
}

void AnalyticsTest::Begin(const std::string& project, const std::string& package) {
    ReplaceFile(data.folder / "settings/quvo.analytics.project.json", project);
    // An empty `package` leaves the file of an earlier Begin() in place, so KillAndRestart() keeps
    // those settings.
    if (!package.empty()) ReplaceFile(data.folder / "settings/quvo.analytics.package.json", package);
    AnalyticsManager::Init();
}

void AnalyticsTest::KillAndRestart(const std::string& project) {
    Kill();
    Begin(project);
}

bool AnalyticsTest::RunUntil(const std::function<bool()>& holds, double frameSeconds) {
    // The limit is real time but `frameSeconds` is game time, so long frames get through long
    // delays quickly.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(20));
        RunFrame(frameSeconds);
    }
    return true;
}

std::vector<std::string> AnalyticsTest::PlatformCalls() {
    std::vector<std::string> calls;
    for (const Simulation::Call& call : Simulation::Calls()) {
        if (call.service != "platform") continue;
        std::string& line = calls.emplace_back(call.name);
        for (const auto& [name, value] : call.arguments)
            line += " " + (value.As<std::string>() ? *value.As<std::string>() : WriteJson(value));
    }
    return calls;
}

Value::List AnalyticsTest::PendingEvents() {
    WaitForWorkers();
    const std::filesystem::path folder = data.folder / "quvo_analytics/raw";
    std::string records;
    const auto add = [&](const std::string& name) {
        const std::optional<std::string> text = ReadFile(folder / name);
        if (!text) return false;
        EXPECT_TRUE(text->ends_with("\xC2\xAC"));
        records += (records.empty() ? "" : ",") + text->substr(0, text->size() - 2);
        return true;
    };
    // Reads chunks from index 0 up to the first gap, then the buffer, which holds the newest
    // events. Files hold records joined by commas and a two-byte end mark, so {"a":1}¬ and
    // {"b":2}¬ become [{"a":1},{"b":2}].
    for (int index = 0; add(Format("quvo_analytics_raw_Quvo_Analytics_Chunk_{0}.log", index));) ++index;
    add("Quvo_Analytics_Buffer.log");
    return *ParseJson("[" + records + "]").As<Value::List>();
}

std::string Names(const Value::List& events) {
    std::string names;
    for (const Value& event : events)
        names += (names.empty() ? "" : " ") + *Find(event, "event_name").As<std::string>();
    return names;
}
