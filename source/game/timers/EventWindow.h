#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// The time in which an event runs, on the clock of events. The profile keeps its end.
//
// The device's clock may be wrong for a while. An event that was left because of it is not lost: what the profile held
// of it is set aside, and comes back when the clock enters the same window again.
//
//     EventWindow("QuestEndTime", std::chrono::days(7), {"ActiveQuestId", "CollectedTarget"})
//
// An event gives one to its RecurringEvent, which enters and leaves it.
class EventWindow {
public:
    using ReadEnd = std::optional<engine::Moment> (*)(std::string_view text);

    // `state` are the profile's other keys of the event. `readEnd`: `endKey` holds a record of the event's own, with
    // the end in it; the event writes it.
    EventWindow(std::string endKey, std::chrono::days longest, std::vector<std::string> state, ReadEnd readEnd = {});

    // The last second of the running event.
    engine::LocalMoment End() const;
    // The first moment behind it, in which the next one may begin.
    engine::LocalMoment OverAt() const { return End() + std::chrono::seconds(1); }
    bool IsRunning() const { return OverAt() > Utility::PstNow(); }
    // The clock was set since it began, which may lie ahead now: it was wrong then, or is wrong now.
    bool WasClockWrong() const;
    // When it truly began, by the clock of now.
    engine::LocalMoment Beginning() const;

    // Begins the event that ends at `end`. True when it had begun before: then all that was kept of it is back.
    bool Enter(engine::LocalMoment end);
    // Ends the event. It comes back should the clock have been wrong.
    void Leave();
    bool WasLeft(engine::LocalMoment end) const;
    // Gives the running event another end.
    void MoveEnd(engine::LocalMoment end);
    // Whether nothing that was left waits there; it may be where the running event was moved from.
    bool MayMoveTo(engine::LocalMoment end) const;
    // The running event was begun by a clock that was wrong. By the clock of now it ends at `end`. Should that be the
    // wrong one, the event comes back as it is, like one that was left.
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
