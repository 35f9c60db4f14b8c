/*
 * Writes a moment as its distance from `firstDay`, and reads it back by adding that distance.
 */
#include "game/profile/FileTime.h"

#include "engine/scene/ReadText.h"

namespace brisklane {

using namespace engine;

constexpr std::chrono::sys_days firstDay = std::chrono::year(1601) / 1 / 1;
constexpr std::chrono::sys_days endOfTime = std::chrono::year(10000) / 1 / 1;

std::string ToFileTime(UtcTime moment) { return std::to_string((moment - firstDay).count()); }

std::optional<UtcTime> FromFileTime(std::string_view text) {
    if (text.empty()) return std::nullopt;
    // The largest number accepted is the last step before the year 10000.
    return firstDay + Ticks(ReadWholeNumber(text, 0, Ticks(endOfTime - firstDay).count() - 1));
}

}  // namespace brisklane
