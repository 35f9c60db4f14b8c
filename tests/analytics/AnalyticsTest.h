#pragma once

#include <functional>

#include "engine/core/Value.h"
#include "tests/kit/WorldTest.h"

// Runs analytics as on the first start after installing the game.
class AnalyticsTest : public kit::WorldTest {
protected:
    AnalyticsTest();
    ~AnalyticsTest() override;

    // Starts the event pipeline. `project` and `package` are settings in JSON.
    void Begin(const std::string& project = "{}", const std::string& package = "");
    void KillAndRestart(const std::string& project = "{}");
    void Kill();

    // Runs frames and workers until `holds` returns true. Returns false after 20 seconds.
    bool RunUntil(const std::function<bool()>& holds, double frameSeconds = 0.1);
    void WaitForWorkers();
    // Waits for the workers and returns the events on the disk.
    engine::Value::List PendingEvents();

    // The calls to the app platform, oldest first: "user_property max_level 2", "event level_end {...}".
    static std::vector<std::string> PlatformCalls();
};

// Returns a nested member of a map: Find(event, "core", "session_no").
template <class... Keys>
engine::Value Find(const engine::Value& value, std::string_view key, Keys... deeper) {
    const auto* map = value.As<engine::Value::Map>();
    const engine::Value* found = map ? map->Find(key) : nullptr;
    if (!found) return {};
    if constexpr (sizeof...(deeper) > 0)
        return Find(*found, deeper...);
    else
        return *found;
}
// Returns the names of events: "session_start session_data".
std::string Names(const engine::Value::List& events);
