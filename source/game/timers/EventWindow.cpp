/*
 * Keeps one event's end, start and clock mark in the profile, along with a list of states from
 * windows it has left. `Enter` first calls `Leave`, which files the current values in that list,
 * then either restores the values filed for the new end or begins afresh. `MoveTo` keeps the same
 * event running under another end. The mark written by `Begin` lets later calls tell whether the
 * clock has been changed since, and correct the stored start.
 */
#include "game/timers/EventWindow.h"

#include <algorithm>
#include <boost/describe/class.hpp>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/WrongClock.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/SavedRecord.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// The state of an event, kept in case the clock is wrong.
struct SavedEventState {
    std::string End;  // file time
    std::map<std::string, std::string> State;
    bool GoesOn = false;  // it's still running, but was moved to another window
};
BOOST_DESCRIBE_STRUCT(SavedEventState, (), (End, State, GoesOn))

namespace {

// More than enough, because a wrong clock is usually corrected after a few events.
constexpr std::size_t maxSavedStates = 6;
// If an event seems to have started earlier, the device's clock hadn't been set yet.
constexpr UtcTime firstEvent = std::chrono::sys_days(std::chrono::year(2026) / 1 / 1);

std::string ProfileText(LocalTime end) { return ToFileTime(ToProfileTime(end)); }

std::vector<SavedEventState> ReadSavedStates(const std::string& key) {
    const std::string text = CustomDataManager::Instance()->GetString(key, "");
    return ReadSavedRecord<std::vector<SavedEventState>>(key.c_str(), text).value_or(std::vector<SavedEventState>());
}

}  // namespace

// The other keys are built from `this->endKey` because the parameter of that name has been moved
// from.
EventWindow::EventWindow(std::string endKey, std::chrono::days maxDuration, std::vector<std::string> state,
                         ReadEnd readEnd)
    : endKey(std::move(endKey)),
      startKey(this->endKey + "Begun"),
      clockKey(this->endKey + "Clock"),
      maxDuration(maxDuration),
      keys(std::move(state)),
      readEnd(readEnd) {
    keys.insert(keys.end(), {this->endKey, startKey, clockKey});
}

LocalTime EventWindow::End() const {
    if (!readEnd) return FromProfileTime(saved::Read(endKey.c_str(), std::optional<UtcTime>()));
    return FromProfileTime(readEnd(CustomDataManager::Instance()->GetString(endKey, "")));
}

Ticks EventWindow::ClockChange() const {
    return ClockChangeSince(CustomDataManager::Instance()->GetString(clockKey, ""));
}

std::optional<UtcTime> EventWindow::SavedStart() const {
    const std::optional<UtcTime> kept = saved::Read(startKey.c_str(), std::optional<UtcTime>());
    // Shifts the start to the present clock: 10:00 with a change of 2 hours becomes 12:00.
    return kept ? std::optional(*kept + ClockChange()) : std::nullopt;
}

bool EventWindow::WasClockWrong() const {
    const std::optional<UtcTime> begun = SavedStart();
    return ClockChange() != Ticks(0) || (begun && (IsInFuture(*begun) || *begun < firstEvent)) ||
           End() > Utility::PstNow() + maxDuration;
}

LocalTime EventWindow::ActualStart() const {
    const LocalTime now = Utility::PstNow();
    const std::optional<UtcTime> begun = SavedStart();
    if (!begun) return std::min(End(), now);  // older versions didn't store it
    // An impossible start counts as now. Otherwise the age is measured in UTC and taken off the
    // event clock: 3 hours ago stays 3 hours ago.
    return IsInFuture(*begun) || *begun < firstEvent ? now : now - (Clock::UtcNow() - *begun);
}

void EventWindow::Begin(UtcTime begun) {
    // Start and mark belong together: with an old mark, `SavedStart` would shift the new start by
    // a change that came before it.
    saved::Write(startKey.c_str(), std::optional(begun));
    CustomDataManager::Instance()->SetString(clockKey, ClockMark());
}

bool EventWindow::Enter(LocalTime end) {
    if (end == End()) return true;
    const SaveTransaction entering;
    Leave();
    CustomDataManager& profile = *CustomDataManager::Instance();
    // Must be read after `Leave`, which adds a state to the list; an older copy would drop it when
    // written back.
    std::vector<SavedEventState> states = ReadSavedStates(SavedStatesKey());
    const auto found = std::ranges::find(states, ProfileText(end), &SavedEventState::End);
    if (found == states.end()) {
        Begin(Clock::UtcNow());
        // With `readEnd`, the event has to write `endKey` itself after this. The other state keys
        // still have their former values.
        if (!readEnd) MoveEnd(end);
        return false;
    }
    LogInfo("{}: the clock was wrong, so the event continues", endKey);
    // This also brings back the end, start and clock mark.
    for (const auto& [key, value] : found->State) profile.SetString(key, value);
    states.erase(found);
    profile.SetString(SavedStatesKey(), ToJson(states));
    return true;
}

void EventWindow::Leave() {
    // 1970 stands for no event, so a second call changes nothing.
    if (End() == LocalTime()) return;
    const SaveTransaction leaving;
    SaveState(false);
    CustomDataManager::Instance()->SetString(endKey, "");
}

void EventWindow::SaveState(bool goesOn) {
    const LocalTime end = End();
    CustomDataManager& profile = *CustomDataManager::Instance();
    std::vector<SavedEventState> states = ReadSavedStates(SavedStatesKey());
    std::erase_if(states, [&](const SavedEventState& one) { return one.End == ProfileText(end); });
    // The oldest state is at the front; a seventh pushes it out.
    if (states.size() >= maxSavedStates) states.erase(states.begin());
    states.push_back({ProfileText(end), {}, goesOn});
    // The event is over, so windows it was moved from no longer count as its own.
    if (!goesOn)
        for (SavedEventState& one : states) one.GoesOn = false;
    for (const std::string& key : keys)
        if (profile.HasKey(key)) states.back().State[key] = profile.GetString(key, "");
    profile.SetString(SavedStatesKey(), ToJson(states));
}

bool EventWindow::HasSavedState(LocalTime end) const {
    return std::ranges::count(ReadSavedStates(SavedStatesKey()), ProfileText(end), &SavedEventState::End) > 0;
}

bool EventWindow::CanMoveTo(LocalTime end) const {
    const std::vector<SavedEventState> states = ReadSavedStates(SavedStatesKey());
    const auto found = std::ranges::find(states, ProfileText(end), &SavedEventState::End);
    // `GoesOn` marks a window that the running event was moved from, so it may move back there.
    return found == states.end() || found->GoesOn;
}

void EventWindow::MoveEnd(LocalTime end) { CustomDataManager::Instance()->SetString(endKey, ProfileText(end)); }

void EventWindow::MoveTo(LocalTime end) {
    const SaveTransaction moving;
    // The age is worked out and the old state kept before `Begin` and `MoveEnd` overwrite the keys
    // that both depend on.
    const Ticks age = Utility::PstNow() - ActualStart();
    SaveState(true);
    Begin(Clock::UtcNow() - age);
    MoveEnd(end);
}

}  // namespace brisklane
