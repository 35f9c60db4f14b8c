/*
 * Builds analytics events and turns each into one JSON object. An event fixes its id, time, name
 * and parameters at construction, while the shared EventFields are read in ToJsonString and so
 * show the state at that moment. One mutex guards the three groups of fields. StartClock has to
 * run before the first event is created, because event times are counted from the startup time it
 * stores.
 */
#include "analytics/pipeline/AnalyticsEvent.h"

#include <atomic>

#include "engine/core/Clock.h"
#include "engine/core/Guid.h"
#include "engine/core/Json.h"

namespace brisklane {
namespace {

std::atomic<std::int64_t> deviceStartupTime = 0;  // Unix milliseconds

}  // namespace

void EventFields::Set(Value::Map& group, std::string_view key, Value value) {
    std::lock_guard guard(lock);
    group.Set(key, std::move(value));
}

void EventFields::SetCore(std::string_view key, Value value) { Set(core, key, std::move(value)); }
void EventFields::SetCommon(std::string_view key, Value value) { Set(common, key, std::move(value)); }
void EventFields::SetDevice(std::string_view key, Value value) { Set(device, key, std::move(value)); }

Value EventFields::GetCore(std::string_view key) const {
    std::lock_guard guard(lock);
    const Value* value = core.Find(key);
    return value ? *value : Value();
}

void EventFields::ForgetPlayer() {
    std::lock_guard guard(lock);
    common = {};
    Value::Map kept;
    // Leaves out just these two core keys. The other core fields and the device group survive,
    // while the common group is emptied completely.
    for (const auto& [key, value] : core)
        if (key != "backend_id" && key != "advertising_id") kept.Set(key, value);
    core = std::move(kept);
}

AnalyticsEvent::AnalyticsEvent(std::string_view name, Value::Map parameters, unsigned traits)
    : EventID(NewGuid()),
      EventTimestamp(GetEventTime()),
      EventName(name),
      CustomParameters(std::move(parameters)),
      Traits(traits) {}

std::string AnalyticsEvent::ToJsonString(EventFields& fields) const {
    std::string json =
        WriteJson(Value::Map{{"event_id", EventID}, {"event_timestamp", EventTimestamp}, {"event_name", EventName}});
    // Removes the closing brace so that groups can be appended: {"event_id":"x"} becomes
    // {"event_id":"x","core":{...}}. The brace is put back at the end.
    json.pop_back();
    const auto add = [&json](std::string_view name, const Value::Map& group) {
        json.append(",\"").append(name).append("\":").append(WriteJson(group));
    };
    // Has to come before the lock below. SetCore takes the same mutex, which isn't recursive, so a
    // call inside the block would deadlock.
    fields.SetCore("session_time_ms", fields.SessionTime.Elapsed().count());
    {
        std::lock_guard guard(fields.lock);
        if (Traits & WithDevice) add("device", fields.device);
        add("core", fields.core);
        add("common", fields.common);
    }
    add("custom", CustomParameters);
    return json + '}';
}

void AnalyticsEvent::StartClock() {
    const auto now = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::UtcNow().time_since_epoch());
    // At a current time of 1,000,000 and an uptime of 4,000, this stores 996,000. At an uptime of
    // 5,500, GetEventTime then returns 1,001,500, even if the wall clock was changed in between.
    deviceStartupTime = (now - Clock::Uptime()).count();
}

std::int64_t AnalyticsEvent::GetEventTime() { return deviceStartupTime + Clock::Uptime().count(); }

}  // namespace brisklane
