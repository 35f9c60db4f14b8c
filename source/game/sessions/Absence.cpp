/*
 * Begin stores the time of leaving together with a mark of the clock. End turns them into a length
 * in seconds and keeps it if it beats the stored record, and Take hands out that record and
 * deletes it. Everything passes through Preferences, so it survives a restart, except for the time
 * of the last Take, which is in the saved profile.
 */
#include "game/sessions/Absence.h"

#include <algorithm>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/WrongClock.h"
#include "engine/data/Preferences.h"
#include "game/profile/FileTime.h"
#include "game/profile/Saved.h"

namespace brisklane {

using namespace engine;

constexpr const char* leftAt = "SessionEndTimeStamp";
constexpr const char* clockKey = "SessionEndClock";
constexpr const char* longest = "LongestAbsence";  // seconds
constexpr const char* longestBegan = "LongestAbsenceStart";

void Absence::Begin() {
    Preferences::SetText(leftAt, ToFileTime(Clock::UtcNow()));
    Preferences::SetText(clockKey, ClockMark());
}

void Absence::End() {
    const std::string stored = Preferences::GetText(leftAt);
    // Deleted before it is parsed, so an unreadable time is reported once and not at every return.
    Preferences::Delete(leftAt);
    try {
        const std::optional<UtcTime> left = FromFileTime(stored);
        if (!left) return;
        // If the player leaves at 10:00, sets the clock forward by an hour and returns when it
        // shows 11:30, this gives 30 minutes.
        const auto away = std::chrono::duration_cast<std::chrono::seconds>(
            Clock::UtcNow() - *left - ClockChangeSince(Preferences::GetText(clockKey)));
        // The limits turn a negative length into 0 and keep a huge one within the range of int.
        const auto seconds = static_cast<int>(std::clamp<std::int64_t>(away.count(), 0, 1'000'000'000));
        if (seconds <= Preferences::GetInt(longest)) return;
        Preferences::SetInt(longest, seconds);
        Preferences::SetText(longestBegan, stored);
    } catch (const FormatException& error) {
        LogWarning("{}: {}", leftAt, error.what());
    }
}

std::optional<Ticks> Absence::Take() {
    // Includes an absence that is still open.
    End();
    if (!Preferences::Has(longest)) return std::nullopt;
    const Ticks away = std::chrono::seconds(Preferences::GetInt(longest));
    std::optional<UtcTime> began;
    CatchAndLog(longestBegan, [&] { began = FromFileTime(Preferences::GetText(longestBegan)); });
    Preferences::Delete(longest);
    // The profile knows when the player last returned, perhaps on another device. Preferences are saved separately, so
    // they may also still contain an absence that was already taken.
    Saved<PastTime> returned("AbsenceTaken");
    const PastTime last = returned;
    returned = Clock::UtcNow();
    // For an absence of 8 hours from 10:00 and a last return at 13:00, 5 hours remain. A return
    // before the absence began subtracts nothing. The result is zero or negative if the last
    // return isn't earlier than the end of the absence.
    return began && last ? away - std::max(Ticks(0), *last - *began) : away;
}

}  // namespace brisklane
