#pragma once

#include <cstdint>
#include <mutex>
#include <string>

#include "analytics/pipeline/Stopwatch.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// How an event differs from a plain one, to be combined with "|".
enum EventTraits : unsigned {
    WithDevice = 1,       // also tells what device it comes from
    OnCallersThread = 2,  // is on the disk when the call that posts it returns
};

// What every event tells beside its own parameters. Any thread.
class EventFields {
public:
    void SetCore(std::string_view key, Value value);    // app, install, session
    void SetCommon(std::string_view key, Value value);  // the player
    void SetDevice(std::string_view key, Value value);
    Value GetCore(std::string_view key) const;
    // Drops what tells of the player; the rest stays.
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

// Something that happened. It gets its id and its time when it is made.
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
    // One line, with the fields as they are now.
    std::string ToJsonString(EventFields& fields) const;

    // The pipeline's own clock: the wall's when it was started, advanced by that of the device. Never goes back.
    static void StartClock();
    static std::int64_t GetEventTime();
};

}  // namespace brisklane
