#pragma once

#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/SceneObject.h"

namespace kit {

// Collects all log lines of a test.
class LogRecorder {
public:
    LogRecorder();
    ~LogRecorder();
    int Count(std::string_view part) const;
    bool Has(std::string_view part) const { return Count(part) > 0; }
    std::vector<std::string> Errors() const;
    // Returns warnings and errors.
    std::vector<std::string> Warnings() const;

private:
    std::vector<engine::LogLine> lines;
    std::function<void()> stop;
};

// A new data folder for a test, with preferences as on the first start.
class FreshData {
    const engine::TemporaryFolder own;

public:
    FreshData();
    ~FreshData();
    const std::filesystem::path& folder = own.path;
};

// Returns how often to repeat a random test. The environment variable BRISKLANE_SOAK overrides `usual`.
int Rounds(int usual);

// A test with an empty world and simulated time. Each test starts on 2026-03-01 at 12:00 UTC.
class WorldTest : public testing::Test {
protected:
    WorldTest();
    ~WorldTest() override;

    void RunFrame(double seconds = 1.0 / 60);
    // Runs whole frames until at least `seconds` have passed.
    void Run(double seconds);
    void RunFrames(int count);
    // Runs frames until the condition is true, and waits for background work between them. Returns false after a
    // minute.
    bool Await(const std::function<bool()>& holds, double frameSeconds = 1.0 / 60);
    // Runs frames until the task is done, and waits for background work between them. Returns the result or throws the
    // exception of the task.
    template <class T>
    T Finish(engine::Task<T> task) {
        RunUntilDone(task);
        return task.Result();
    }
    void RunUntilDone(const engine::TaskBase& task);
    // Calls `start`, waits for its callback like `Finish`, and returns what the callback receives.
    bool CallAndWait(const std::function<void(std::function<void(bool)>)>& start) {
        const engine::TaskSource<bool> received;
        start([received](bool value) { received.SetResult(value); });
        return Finish(received.GetTask());
    }

    // If true, each frame waits for background work, such as files and requests. Set it to test the whole game.
    bool waitsForOutsideWork = false;

    FreshData data;
    LogRecorder log;
};

}  // namespace kit
