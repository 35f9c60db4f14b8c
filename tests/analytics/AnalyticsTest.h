#pragma once

#include <functional>

#include "engine/core/Value.h"
#include "tests/kit/WorldTest.h"

// Analytics as on the first start of an installation.
class AnalyticsTest : public kit::WorldTest {
protected:
    AnalyticsTest();
    ~AnalyticsTest() override;

    // Starts the pipeline, with settings over its own: "package" and "project" as JSON.
    void Begin(const std::string& project = "{}", const std::string& package = "");
    // The process dies as it stands and is started again.
    void KillAndBegin(const std::string& project = "{}");
    void Kill();

    // Lets the workers do their part, and time pass, until `holds` says so.
    bool RunUntil(const std::function<bool()>& holds, double frameSeconds = 0.1);
    void RestWorkers();
    // What waits on the disk, once the workers rest.
    engine::Value::List KeptEvents();

    // What the app platform was asked, oldest first: "user_property max_level 2", "event level_end {...}".
    static std::vector<std::string> PlatformCalls();
};

// A member of a map, however deep: Find(event, "core", "session_no").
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
// "session_start session_data": the names of events.
std::string Names(const engine::Value::List& events);
