#pragma once

#include "game/timers/CountDownTimer.h"

namespace brisklane {

// Writes an age into a label, second by second for an hour: then the text stays.
class CountUpTimer : public Component {
public:
    WeakRef<Label> timerTxt;  // that of its own object, unless the scene sets another

    // `formatedText` holds the place of the time: "{0} ago".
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
