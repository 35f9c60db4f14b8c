#pragma once

#include <functional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Measures how long the game was paused, for timers that count game time.
class PauseLength {
public:
    // Call this when the game is paused or resumed. At the end of a pause, returns its length in whole seconds,
    // otherwise 0.
    std::int64_t Update(bool paused);

private:
    std::optional<UtcTime> since;
};

// Shows the remaining time in a label, and calls a listener when the time is up. The countdown stops when its object is
// hidden. To continue, set the time again. If the time is already up, only clears the label.
class CountDownTimer : public Component {
public:
    WeakRef<Label> timerTxt;  // default: the label of its own object

    // `formatedText` has a placeholder for the time: "Ends in {0}".
    void SetTime(LocalTime timerEndTime, std::string formatedText = {});
    void SetTime(std::int64_t secs);
    void SetTime(std::int64_t secs, std::string formatedText);
    using FormatTimer = std::function<std::string(std::string)>;
    void SetUTCTime(UtcTime timerEndTime, FormatTimer formatTimerCb = {});
    void SetPstTime(LocalTime timerEndTime, FormatTimer formatTimerCb = {});

    // Replaces the listener. It's called only once, and may then set the next one.
    void AddListner(std::function<void()> callback) { timeUpCallback = std::move(callback); }
    void TimeUpCall();

    // True from the start of a countdown until its time is up, even while its object is hidden.
    bool IsCounting = false;

    void Wake() override;
    void AppPaused(bool paused) override;

private:
    using TimeLeft = std::function<Ticks()>;
    void Begin(TimeLeft byClock, FormatTimer formatTime, double delay = 0.2);
    Routine CountDown();

    TimeLeft clockLeft;  // empty: count timeInSeconds down
    std::int64_t timeInSeconds = 0;
    FormatTimer format;
    double timeUpDelay = 0;
    std::function<void()> timeUpCallback;
    PauseLength pause;
    RoutineHandle counting;
};
BOOST_DESCRIBE_STRUCT(CountDownTimer, (Component), (timerTxt))

}  // namespace brisklane
