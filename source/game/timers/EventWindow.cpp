#include "game/timers/EventWindow.h"

#include <algorithm>
#include <boost/describe/class.hpp>
#include <map>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/WrongClock.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/Saved.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// The state of an event, kept in case the clock is wrong.
struct LeftEvent {
    std::string End;  // file time
    std::map<std::string, std::string> State;
    bool GoesOn = false;  // it's still running, but was moved to another window
};
BOOST_DESCRIBE_STRUCT(LeftEvent, (), (End, State, GoesOn))

namespace {

// More than enough, because a wrong clock is usually corrected after a few events.
constexpr std::size_t mostLeft = 6;
// If an event seems to have started earlier, the device's clock hadn't been set yet.
constexpr Moment firstEvent = std::chrono::sys_days(std::chrono::year(2026) / 1 / 1);

std::string Kept(LocalMoment end) { return ToFileTime(AsKept(end)); }

std::vector<LeftEvent> ReadLeft(const std::string& key) {
    const std::string text = CustomDataManager::Instance()->GetString(key, "");
    if (text.empty()) return {};
    try {
        return FromJson<std::vector<LeftEvent>>(text);
    } catch (const JsonError&) {
        saved::LogUnreadable(key.c_str(), text);
        return {};
    }
}

}  // namespace

EventWindow::EventWindow(std::string endKey, std::chrono::days longest, std::vector<std::string> state, ReadEnd readEnd)
    : endKey(std::move(endKey)),
      beginningKey(this->endKey + "Begun"),
      clockKey(this->endKey + "Clock"),
      longest(longest),
      keys(std::move(state)),
      readEnd(readEnd) {
    keys.insert(keys.end(), {this->endKey, beginningKey, clockKey});
}

LocalMoment EventWindow::End() const {
    if (!readEnd) return FromKept(saved::Read(endKey.c_str(), std::optional<Moment>()));
    return FromKept(readEnd(CustomDataManager::Instance()->GetString(endKey, "")));
}

Ticks EventWindow::ClockSet() const { return SetSince(CustomDataManager::Instance()->GetString(clockKey, "")); }

std::optional<Moment> EventWindow::Begun() const {
    const std::optional<Moment> kept = saved::Read(beginningKey.c_str(), std::optional<Moment>());
    return kept ? std::optional(*kept + ClockSet()) : std::nullopt;
}

bool EventWindow::WasClockWrong() const {
    const std::optional<Moment> begun = Begun();
    return ClockSet() != Ticks(0) || (begun && (NeverWas(*begun) || *begun < firstEvent)) ||
           End() > Utility::PstNow() + longest;
}

LocalMoment EventWindow::Beginning() const {
    const LocalMoment now = Utility::PstNow();
    const std::optional<Moment> begun = Begun();
    if (!begun) return std::min(End(), now);  // older versions didn't store it
    return NeverWas(*begun) || *begun < firstEvent ? now : now - (Clock::UtcNow() - *begun);
}

void EventWindow::Begin(Moment begun) {
    saved::Write(beginningKey.c_str(), std::optional(begun));
    CustomDataManager::Instance()->SetString(clockKey, ClockMark());
}

bool EventWindow::Enter(LocalMoment end) {
    if (end == End()) return true;
    const SaveTransaction entering;
    Leave();
    CustomDataManager& profile = *CustomDataManager::Instance();
    std::vector<LeftEvent> left = ReadLeft(LeftKey());
    const auto found = std::ranges::find(left, Kept(end), &LeftEvent::End);
    if (found == left.end()) {
        Begin(Clock::UtcNow());
        if (!readEnd) MoveEnd(end);
        return false;
    }
    LogInfo("{}: the clock was wrong, so the event continues", endKey);
    for (const auto& [key, value] : found->State) profile.SetString(key, value);
    left.erase(found);
    profile.SetString(LeftKey(), ToJson(left));
    return true;
}

void EventWindow::Leave() {
    if (End() == LocalMoment()) return;
    const SaveTransaction leaving;
    SetAside(false);
    CustomDataManager::Instance()->SetString(endKey, "");
}

void EventWindow::SetAside(bool goesOn) {
    const LocalMoment end = End();
    CustomDataManager& profile = *CustomDataManager::Instance();
    std::vector<LeftEvent> left = ReadLeft(LeftKey());
    std::erase_if(left, [&](const LeftEvent& one) { return one.End == Kept(end); });
    if (left.size() >= mostLeft) left.erase(left.begin());
    left.push_back({Kept(end), {}, goesOn});
    if (!goesOn)
        for (LeftEvent& one : left) one.GoesOn = false;
    for (const std::string& key : keys)
        if (profile.HasKey(key)) left.back().State[key] = profile.GetString(key, "");
    profile.SetString(LeftKey(), ToJson(left));
}

bool EventWindow::WasLeft(LocalMoment end) const {
    return std::ranges::count(ReadLeft(LeftKey()), Kept(end), &LeftEvent::End) > 0;
}

bool EventWindow::MayMoveTo(LocalMoment end) const {
    const std::vector<LeftEvent> left = ReadLeft(LeftKey());
    const auto found = std::ranges::find(left, Kept(end), &LeftEvent::End);
    return found == left.end() || found->GoesOn;
}

void EventWindow::MoveEnd(LocalMoment end) { CustomDataManager::Instance()->SetString(endKey, Kept(end)); }

void EventWindow::MoveTo(LocalMoment end) {
    const SaveTransaction moving;
    const Ticks age = Utility::PstNow() - Beginning();
    SetAside(true);
    Begin(Clock::UtcNow() - age);
    MoveEnd(end);
}

}  // namespace brisklane
