// Times of the star tournament and the league.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/timers/ServerTime.h"

namespace brisklane {

inline bool IsOver(const engine::DateTime& end) { return end.at <= engine::Clock::UtcNow(); }

// The game ends a contest this much later than the backend, which has counted the last stars by then.
constexpr std::chrono::seconds untilSettled(10);
inline engine::DateTime Settled(engine::DateTime end) {
    end.at += untilSettled;
    return end;
}

// The time at which stars that are posted now were won. Posts follow a few seconds later.
inline engine::Moment WonAt() { return engine::Clock::UtcNow() - std::chrono::seconds(5); }
inline bool CountsNow(const engine::DateTime& settled) { return WonAt() < settled.at - untilSettled; }
inline std::string ScoredAt() {
    return engine::DateTime{std::chrono::floor<std::chrono::seconds>(WonAt()), engine::DateTime::Zone::Utc}.ToText();
}

}  // namespace brisklane
