#pragma once

#include <functional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// How long the app was away, for timers that count game time.
class PauseLength {
public:
    // Whole seconds, told once at the end of a pause; else 0.
    std::int64_t Tell(bool paused);

private:
    std::optional<Moment> since;
};

// Writes the time left into a label, second by second, and tells one listener when it is up. It ends when its object is
// hidden: who shows it again starts it again. A time that is up already empties the label and tells nobody.
class CountDownTimer : public Component {
public:
    WeakRef<Label> timerTxt;  // that of its own object, unless the scene sets another

    // `formatedText` holds the place of the time: "Ends in {0}".
    void SetTime(LocalMoment timerEndTime, std::string formatedText = {});
    void SetTime(std::int64_t secs);
    void SetTime(std::int64_t secs, std::string formatedText);
    // The callback makes the label's text of the time.
    using FormatTimer = std::function<std::string(std::string)>;
    void SetUTCTime(Moment timerEndTime, FormatTimer formatTimerCb = {});
    void SetPstTime(LocalMoment timerEndTime, FormatTimer formatTimerCb = {});

    // Sets the listener in place of the last one. It hears of one end, and may set the next listener then.
    void AddListner(std::function<void()> callback) { timeUpCallback = std::move(callback); }
    void TimeUpCall();

    // True from the start of a countdown until its time is up, hidden or not.
    bool IsCounting = false;

    void Wake() override;
    void AppPaused(bool paused) override;

private:
    using TimeLeft = std::function<Ticks()>;
    void Begin(TimeLeft byClock, FormatTimer formatTime, double delay = 0.2);
    Routine CountDown();

    TimeLeft clockLeft;  // none: counts seconds
    std::int64_t timeInSeconds = 0;
    FormatTimer format;
    double timeUpDelay = 0;
    std::function<void()> timeUpCallback;
    PauseLength pause;
    RoutineHandle counting;
};
BOOST_DESCRIBE_STRUCT(CountDownTimer, (Component), (timerTxt))

}  // namespace brisklane
