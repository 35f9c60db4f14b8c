// Times of the star tournament and the league.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/timers/ServerTime.h"

namespace brisklane {

inline bool IsOver(const engine::DateTime& end) { return end.at <= engine::Clock::UtcNow(); }

// The game ends a contest this much later than the backend, which has counted the last stars by then.
constexpr std::chrono::seconds settlingTime(10);
inline engine::DateTime AddSettlingTime(engine::DateTime end) {
    end.at += settlingTime;
    return end;
}

// The time at which stars that are posted now were won. Posts follow a few seconds later.
inline engine::UtcTime WinTime() { return engine::Clock::UtcNow() - std::chrono::seconds(5); }
inline bool AcceptsStars(const engine::DateTime& settled) { return WinTime() < settled.at - settlingTime; }
inline std::string ScoredAt() {
    return engine::DateTime{std::chrono::floor<std::chrono::seconds>(WinTime()), engine::DateTime::Zone::Utc}.ToText();
}

}  // namespace brisklane
