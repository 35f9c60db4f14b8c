#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "game/timers/EventWindow.h"

namespace brisklane {

// One round of an event: a season, a quest, the sale of a weekend.
struct EventRound {
    std::string id;
    engine::LocalMoment end;  // its last second, on the clock of events
};

// An event that comes round after round.
//
// Whoever counts for it, sells, grants or shows asks first whether it is running. That closes a round that is over and
// begins the one that is due, wherever the player is, without a gap between the two. It opens no popup: what a round
// still owes is kept until the home screen shows it.
class RecurringEvent {
public:
    virtual ~RecurringEvent() = default;

    bool UpdateRound();
    // The last second of the running round.
    engine::LocalMoment EndTime() const { return window.End(); }
    // The first moment in which it is over.
    engine::LocalMoment OverAt() const { return window.OverAt(); }
    // Another round is running, or none any more.
    engine::Event<> RoundChanged;

protected:
    explicit RecurringEvent(EventWindow window) : window(std::move(window)) {}

    // The player has come that far, and the event's document is there.
    virtual bool IsOpen() const = 0;
    // The profile holds a round, which may be over.
    virtual bool HasRound() { return window.End() != engine::LocalMoment(); }
    virtual bool IsOfNow();
    // The round that is due; none on a day without the event.
    virtual std::optional<EventRound> RoundAt(engine::LocalMoment now) = 0;

    // A wrong clock began the round, and took it for another one than that of these days. It may become that one, with
    // all that the player has in it; else it is closed. Should the clock of now be the wrong one, the round comes back
    // as this leaves it: what is paid once has to be paid here.
    virtual bool GoesAlong() { return false; }

    // --- from one to the next, in this order
    // Stores what the round still owes. `isMisdated`: it belongs to the days of the next one, and only a wrong clock
    // took it for another.
    virtual void Close(bool isMisdated) = 0;
    // Makes the profile hold no round, so that the next one begins like the first.
    virtual void Clear() = 0;
    // `isBack`: it had begun before a clock was wrong, and the profile holds again what it held then.
    virtual void Begin(const EventRound& round, bool isBack) = 0;

    EventWindow window;

private:
    bool IsDueAt(engine::LocalMoment moment, engine::LocalMoment end);

    bool isTurning = false;  // what a round does at its end may ask, too
};

// Makes an event known to scene files:
//
//     const NamedEvent named("Quest", []() -> RecurringEvent& { return QuestManager::Instance(); });
class NamedEvent {
public:
    using Find = RecurringEvent& (*)();
    NamedEvent(std::string_view name, Find find);
    // None for an unknown name, with an error in the log.
    static RecurringEvent* At(std::string_view name);
    // Lets all named events begin and end whose time has come.
    static void Follow();
};

}  // namespace brisklane
