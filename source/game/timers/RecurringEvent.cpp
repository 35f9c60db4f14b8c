/*
 * Moves events from round to round and keeps the registry that finds them by name. `UpdateRound`
 * leaves a current round alone. Otherwise it either continues a misdated round or closes, clears
 * and begins, all within one SaveTransaction. Subclasses supply these steps, and `RoundChanged` is
 * raised after them.
 */
#include "game/timers/RecurringEvent.h"

#include <map>

#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

bool RecurringEvent::UpdateRound() {
    if (isUpdating || !IsOpen()) return false;
    const bool hasRound = HasRound();
    if (hasRound && IsRoundCurrent()) return true;
    std::optional<EventRound> next = RoundAt(Utility::PstNow());
    if (!hasRound && !next) return false;
    {
        const SaveTransaction turn;
        isUpdating = true;
        // Declared after `turn`, so the flag is reset before the transaction ends, even if a step
        // throws.
        const Finally turned([this] { isUpdating = false; });
        const bool isMisdated =
            hasRound && next && window.WasClockWrong() && IsRoundAt(window.ActualStart(), next->end);
        if (isMisdated && window.CanMoveTo(next->end) && ContinueAsNextRound()) {
            window.MoveTo(next->end);
            Begin(*next, true);
        } else {
            if (hasRound) {
                Close(isMisdated);
                window.Leave();
                Clear();
                // Asks again, because closing the round may have changed what `IsOpen` and
                // `RoundAt` depend on.
                next = IsOpen() ? RoundAt(Utility::PstNow()) : std::nullopt;
            }
            if (next) Begin(*next, window.Enter(next->end));
        }
    }
    RoundChanged();
    return next.has_value();
}

bool RecurringEvent::IsUnlocked(int level) const {
    return Player().CurrentMatchThreeLevel >= level || window.End() != LocalTime();
}

bool RecurringEvent::IsRoundCurrent() {
    return window.IsRunning() && (!window.WasClockWrong() || IsRoundAt(Utility::PstNow(), EndTime()));
}

bool RecurringEvent::IsRoundAt(LocalTime moment, LocalTime end) {
    const std::optional<EventRound> due = RoundAt(moment);
    return due && due->end == end;
}

namespace {

std::map<std::string, NamedEvent::Find, std::less<>>& NamedEvents() {
    // Created on first use, so that `NamedEvent` objects in other files can register while static
    // objects are still being initialised.
    static std::map<std::string, NamedEvent::Find, std::less<>> events;
    return events;
}

}  // namespace

// `emplace` keeps the first entry if a name is registered twice.
NamedEvent::NamedEvent(std::string_view name, Find find) { NamedEvents().emplace(name, find); }

RecurringEvent* NamedEvent::At(std::string_view name) {
    const auto found = NamedEvents().find(name);
    if (found != NamedEvents().end()) return &found->second();
    LogError("Unknown event \"{}\"", name);
    return nullptr;
}

void NamedEvent::UpdateAll() {
    for (const auto& [name, find] : NamedEvents()) find().UpdateRound();
}

}  // namespace brisklane
