/*
 * Raises `SecondUpdate` from an endless routine, which waits for a second before each call,
 * including the first.
 */
#include "game/timers/SecondsTimer.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SecondsTimer);

void SecondsTimer::Init() { Ensure("SecondsTimer"); }

void SecondsTimer::Start() { StartRoutine(Tick()); }

Routine SecondsTimer::Tick() {
    while (true) {
        co_await Seconds(1);
        SecondUpdate();
    }
}

}  // namespace brisklane
