#pragma once

#include "game/timers/CountDownTimer.h"

namespace brisklane {

// Shows in a label how long ago something was. The text stops changing after an hour.
class CountUpTimer : public Component {
public:
    WeakRef<Label> timerTxt;  // default: the label of its own object

    // `formatedText` has a placeholder for the time: "{0} ago".
    void SetTime(std::int64_t secs, std::string formatedText = "{0}");

    void Wake() override;
    void AppPaused(bool paused) override;

private:
    Routine CountUp(std::string formatedText);

    std::int64_t timeInSeconds = 0;
    PauseLength pause;
    RoutineHandle counting;
};
BOOST_DESCRIBE_STRUCT(CountUpTimer, (Component), (timerTxt))

}  // namespace brisklane
