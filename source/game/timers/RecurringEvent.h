#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "game/timers/EventWindow.h"

namespace brisklane {

// A round of an event, such as a season, a quest or a weekend sale.
struct EventRound {
    std::string id;
    engine::LocalTime end;  // the last second, by the event clock
};

// An event that is repeated in rounds.
//
// Before you count, sell, grant or show anything for the event, call `UpdateRound` to check whether it's running. If
// the round is over, this call also closes it and starts the next one. It never opens a popup: the event stores rewards
// until the home screen shows them.
class RecurringEvent {
public:
    virtual ~RecurringEvent() = default;

    bool UpdateRound();
    // The last second of the current round.
    engine::LocalTime EndTime() const { return window.End(); }
    // The first second after the current round.
    engine::LocalTime ExpiresAt() const { return window.ExpiresAt(); }
    // Raised when another round has started, or when the event has ended.
    engine::Event<> RoundChanged;

protected:
    explicit RecurringEvent(EventWindow window) : window(std::move(window)) {}

    // True if the player has unlocked the event and its document is loaded.
    virtual bool IsOpen() const = 0;
    // True if the player has reached this level. A running round stays open if a changed document raises the level.
    bool IsUnlocked(int level) const;
    // True if the profile contains a round, even if that round is over.
    virtual bool HasRound() { return window.End() != engine::LocalTime(); }
    virtual bool IsRoundCurrent();
    // Returns the round that should be running, or no value on days without the event.
    virtual std::optional<EventRound> RoundAt(engine::LocalTime now) = 0;

    // Called if the current round was started with a wrong clock, and really belongs to the days of the next one.
    // Return true to continue it as the next round, with all of the player's progress. Return false to close it. If the
    // clock turns out to be wrong now, the old round is restored as this function leaves it. So pay out here what must
    // only be paid once, and remove it from the round.
    virtual bool ContinueAsNextRound() { return false; }

    // --- changing to the next round, in this order
    // Stores rewards that the player hasn't received yet. `isMisdated` is true if the round really belongs to the days
    // of the next one, but was started with a wrong clock.
    virtual void Close(bool isMisdated) = 0;
    // Removes the round from the profile, so that the next one starts like the first.
    virtual void Clear() = 0;
    // `isBack` is true if a wrong clock had interrupted or misdated the round. Its state is still in the profile.
    virtual void Begin(const EventRound& round, bool isBack) = 0;

    EventWindow window;

private:
    bool IsRoundAt(engine::LocalTime moment, engine::LocalTime end);

    bool isUpdating = false;  // the end of a round may call UpdateRound, too
};

// Makes an event available to scene files:
//
//     const NamedEvent named("Quest", []() -> RecurringEvent& { return Quests(); });
class NamedEvent {
public:
    using Find = RecurringEvent& (*)();
    NamedEvent(std::string_view name, Find find);
    // Returns `nullptr` and logs an error if the name is unknown.
    static RecurringEvent* At(std::string_view name);
    // Calls `UpdateRound` for all named events.
    static void UpdateAll();
};

}  // namespace brisklane
