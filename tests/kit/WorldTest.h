#pragma once

#include <filesystem>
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

// Hears every log line of a test, and can be asked for one.
class HeardLog {
public:
    HeardLog();
    ~HeardLog();
    // How many lines hold `part`.
    int Count(std::string_view part) const;
    bool Has(std::string_view part) const { return Count(part) > 0; }
    std::vector<std::string> Errors() const;
    // Warnings, too.
    std::vector<std::string> WarningCollector() const;

private:
    std::vector<engine::LogLine> lines;
    std::function<void()> stop;
};

// A data folder of the test's own, with preferences as on the first start.
class FreshData {
    const engine::TemporaryFolder own;

public:
    FreshData();
    ~FreshData();
    const std::filesystem::path& folder = own.path;
};

// Of a test that acts at random. BRISKLANE_SOAK asks for more.
int Rounds(int usual);

// An empty world on driven time, 2026-03-01 12:00 UTC at the start of each test.
class WorldTest : public testing::Test {
protected:
    WorldTest();
    ~WorldTest() override;

    void RunFrame(double seconds = 1.0 / 60);
    // Whole frames until at least `seconds` have passed.
    void Run(double seconds);
    void RunFrames(int count);
    // Frames until something holds, at the pace of the work outside that it may wait for. False when it doesn't come.
    bool Await(const std::function<bool()>& holds, double frameSeconds = 1.0 / 60);
    // Frames until the task is done, at the pace of the work outside that it may wait for; answers or throws its
    // outcome.
    template <class T>
    T Finish(engine::Task<T> task) {
        RunUntilDone(task);
        return task.Result();
    }
    void RunUntilDone(const engine::TaskBase& task);

    // For a whole game: each frame gives what is read and asked outside a moment to come.
    bool waitsForOutsideWork = false;

    FreshData data;
    HeardLog log;
};

}  // namespace kit
