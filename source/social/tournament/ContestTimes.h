// The clock of the tournament and the league.
#pragma once

#include <string>

#include "backend/wire/DateTime.h"

namespace brisklane {

inline bool IsOver(const DateTime& end) { return end.at <= engine::Clock::UtcNow(); }

// When a contest is over for the game: then the backend has counted what was won in the last moment.
inline DateTime Settled(DateTime end) {
    end.at += std::chrono::seconds(10);
    return end;
}

// When stars that are posted now were won, for the backend.
inline std::string ScoredAt() {
    const auto won = std::chrono::floor<std::chrono::seconds>(engine::Clock::UtcNow() - std::chrono::seconds(5));
    return DateTime{won, DateTime::Zone::Utc}.ToText();
}

}  // namespace brisklane
