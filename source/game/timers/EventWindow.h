#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// The time in which an event runs, by the event clock. Its end is stored in the profile.
//
// If the device's clock is wrong for a while, an event may end too early. So `Leave` keeps its state in the profile,
// and `Enter` restores it if the clock returns to the same window.
//
//     EventWindow("QuestEndTime", std::chrono::days(7), {"ActiveQuestId", "CollectedTarget"})
//
// Each RecurringEvent has a window, which it enters and leaves.
class EventWindow {
public:
    using ReadEnd = std::optional<engine::UtcTime> (*)(std::string_view text);

    // `state` lists the other profile keys of the event. If `readEnd` is set, the event writes `endKey` itself, and
    // `readEnd` finds the end in that text.
    EventWindow(std::string endKey, std::chrono::days maxDuration, std::vector<std::string> state,
                ReadEnd readEnd = {});

    // The last second of the running event.
    engine::LocalTime End() const;
    // The first second after the event. The next one may start then.
    engine::LocalTime ExpiresAt() const { return End() + std::chrono::seconds(1); }
    bool IsRunning() const { return ExpiresAt() > Utility::PstNow(); }
    // True if the clock has been changed since the event started, or if the event's times can't be right.
    bool WasClockWrong() const;
    // When the event really started, converted to the current clock.
    engine::LocalTime ActualStart() const;

    // Starts the event that ends at `end`. Returns true if it had already started before. Its state is then restored.
    bool Enter(engine::LocalTime end);
    // Ends the event, but keeps its state in case the clock is wrong.
    void Leave();
    bool HasSavedState(engine::LocalTime end) const;
    void MoveEnd(engine::LocalTime end);
    // False if the profile keeps the state of another event for that window.
    bool CanMoveTo(engine::LocalTime end) const;
    // Moves the running event to the window that ends at `end`, because the clock was wrong when it started. Also keeps
    // its state for the old window, in case the clock is wrong now.
    void MoveTo(engine::LocalTime end);

private:
    engine::Ticks ClockChange() const;
    std::optional<engine::UtcTime> SavedStart() const;
    void Begin(engine::UtcTime begun);
    void SaveState(bool goesOn);
    std::string SavedStatesKey() const { return endKey + "Left"; }

    std::string endKey, startKey, clockKey;
    std::chrono::days maxDuration;
    std::vector<std::string> keys;
    ReadEnd readEnd;
};

}  // namespace brisklane
