/*
 * Runs a countdown in a label, either towards a moment on one of three clocks or through a number
 * of seconds. The setters all end in `Begin`, which stops the previous routine and starts
 * `CountDown` if the object is active. That redraws the label once a second, clears it at zero and
 * has `TimeUpCall` notify the listener after a short delay.
 */
#include "game/timers/CountDownTimer.h"

#include <utility>

#include "engine/core/Format.h"
#include "engine/scene/Describe.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(CountDownTimer);

namespace {

CountDownTimer::FormatTimer ToFormatter(std::string formatedText) {
    if (formatedText.empty()) return {};
    return [formatedText = std::move(formatedText)](std::string time) { return Format(formatedText, time); };
}

}  // namespace

std::int64_t PauseLength::Update(bool paused) {
    const UtcTime now = Clock::UtcNow();
    if (paused) {
        since = now;
        return 0;
    }
    // Taking `since` out clears it, so a resume without a pause before it gives 0.
    const Ticks away = now - std::exchange(since, std::nullopt).value_or(now);
    return std::chrono::duration_cast<std::chrono::seconds>(away).count();
}

void CountDownTimer::SetTime(LocalTime timerEndTime, std::string formatedText) {
    Begin([timerEndTime] { return timerEndTime - Clock::LocalNow(); }, ToFormatter(std::move(formatedText)));
}
void CountDownTimer::SetUTCTime(UtcTime timerEndTime, FormatTimer formatTimerCb) {
    Begin([timerEndTime] { return timerEndTime - Clock::UtcNow(); }, std::move(formatTimerCb));
}
void CountDownTimer::SetPstTime(LocalTime timerEndTime, FormatTimer formatTimerCb) {
    Begin([timerEndTime] { return timerEndTime - Utility::PstNow(); }, std::move(formatTimerCb));
}
void CountDownTimer::SetTime(std::int64_t secs) {
    // `Begin` reads this field, so it must be set first.
    timeInSeconds = secs;
    Begin({}, {});
}
void CountDownTimer::SetTime(std::int64_t secs, std::string formatedText) {
    timeInSeconds = secs;
    Begin({}, ToFormatter(std::move(formatedText)), 0.1);
}

void CountDownTimer::Begin(TimeLeft byClock, FormatTimer formatTime, double delay) {
    counting.Stop();
    clockLeft = std::move(byClock);
    format = std::move(formatTime);
    timeUpDelay = delay;
    if (clockLeft ? clockLeft() <= Ticks(0) : timeInSeconds <= 0) {
        timerTxt->text.clear();
        return;
    }
    IsCounting = true;
    if (Object().IsActive()) counting = StartRoutine(CountDown());
}

Routine CountDownTimer::CountDown() {
    while (true) {
        // A clock is read anew for each redraw, so pauses can't make it drift. Seconds are counted
        // by hand: 3 shows 3, 2, 1 and then ends.
        const Ticks left = clockLeft ? clockLeft() : Ticks(std::chrono::seconds(timeInSeconds));
        if (left <= Ticks(0)) break;
        const std::string time = Utility::FormatTime(std::chrono::floor<std::chrono::seconds>(left).count(), true);
        timerTxt->text = format ? format(time) : time;
        co_await Seconds(1);
        --timeInSeconds;
    }
    IsCounting = false;
    timerTxt->text.clear();
    CallLater(timeUpDelay, [this] { TimeUpCall(); });
}

void CountDownTimer::TimeUpCall() {
    // The listener is taken out before the call, so that one it adds, as EventCountDown does
    // through `Enabled`, isn't wiped.
    if (const auto callback = std::exchange(timeUpCallback, nullptr)) callback();
}

void CountDownTimer::Wake() {
    if (!timerTxt) timerTxt = Object().Get<Label>();
}

// Only the countdown of seconds needs this: with 100 left, a pause of 30.5 seconds leaves 70.
void CountDownTimer::AppPaused(bool paused) { timeInSeconds -= pause.Update(paused); }

}  // namespace brisklane
