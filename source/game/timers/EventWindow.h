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
    using ReadEnd = std::optional<engine::Moment> (*)(std::string_view text);

    // `state` lists the other profile keys of the event. If `readEnd` is set, the event writes `endKey` itself, and
    // `readEnd` finds the end in that text.
    EventWindow(std::string endKey, std::chrono::days longest, std::vector<std::string> state, ReadEnd readEnd = {});

    // The last second of the running event.
    engine::LocalMoment End() const;
    // The first second after the event. The next one may start then.
    engine::LocalMoment OverAt() const { return End() + std::chrono::seconds(1); }
    bool IsRunning() const { return OverAt() > Utility::PstNow(); }
    // True if the clock has been changed since the event started, or if the event's times can't be right.
    bool WasClockWrong() const;
    // When the event really started, converted to the current clock.
    engine::LocalMoment Beginning() const;

    // Starts the event that ends at `end`. Returns true if it had already started before. Its state is then restored.
    bool Enter(engine::LocalMoment end);
    // Ends the event, but keeps its state in case the clock is wrong.
    void Leave();
    bool WasLeft(engine::LocalMoment end) const;
    void MoveEnd(engine::LocalMoment end);
    // False if the profile keeps the state of another event for that window.
    bool MayMoveTo(engine::LocalMoment end) const;
    // Moves the running event to the window that ends at `end`, because the clock was wrong when it started. Also keeps
    // its state for the old window, in case the clock is wrong now.
    void MoveTo(engine::LocalMoment end);

private:
    engine::Ticks ClockSet() const;
    std::optional<engine::Moment> Begun() const;
    void Begin(engine::Moment begun);
    void SetAside(bool goesOn);
    std::string LeftKey() const { return endKey + "Left"; }

    std::string endKey, beginningKey, clockKey;
    std::chrono::days longest;
    std::vector<std::string> keys;
    ReadEnd readEnd;
};

}  // namespace brisklane
