#pragma once

#include <cstdint>
#include <mutex>
#include <string>

#include "analytics/pipeline/Stopwatch.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// Options of an event. Combine them with "|".
enum EventTraits : unsigned {
    WithDevice = 1,       // contains facts about the device
    OnCallersThread = 2,  // is written to disk before the posting call returns
};

// The fields that every event contains in addition to its own parameters. Can be used from any thread.
class EventFields {
public:
    void SetCore(std::string_view key, Value value);    // app, installation, session
    void SetCommon(std::string_view key, Value value);  // the player
    void SetDevice(std::string_view key, Value value);
    Value GetCore(std::string_view key) const;
    void ForgetPlayer();

    Stopwatch SessionTime;  // in the foreground

private:
    friend class AnalyticsEvent;
    void Set(Value::Map& group, std::string_view key, Value value);

    mutable std::mutex lock;
    Value::Map core;
    Value::Map common;
    Value::Map device;
};

// The id and the time are set when the event is created.
class AnalyticsEvent {
public:
    AnalyticsEvent(std::string_view name, Value::Map parameters = {}, unsigned traits = 0);

    const std::string EventID;
    const std::int64_t EventTimestamp;  // Unix milliseconds
    const std::string EventName;
    const Value::Map CustomParameters;
    const unsigned Traits;

    // For the log: "level_up at time 1772366402000".
    std::string ToString() const { return EventName + " at time " + std::to_string(EventTimestamp); }
    // Returns a single line with the current values of all fields.
    std::string ToJsonString(EventFields& fields) const;

    // The pipeline's own clock. It starts at the current time and then follows the device's uptime, so it never goes
    // back.
    static void StartClock();
    static std::int64_t GetEventTime();
};

}  // namespace brisklane
