/*
 * Redraws an elapsed time once a second, and adds the length of a pause when the game resumes.
 */
#include "game/timers/CountUpTimer.h"

#include "engine/core/Format.h"
#include "engine/scene/Describe.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(CountUpTimer);

void CountUpTimer::SetTime(std::int64_t secs, std::string formatedText) {
    counting.Stop();
    timeInSeconds = secs;
    if (Object().IsActive()) counting = StartRoutine(CountUp(std::move(formatedText)));
}

// `formatedText` is taken by value because the routine outlives the call to `SetTime`. The loop
// tests at its end, so a start beyond an hour is still shown once.
Routine CountUpTimer::CountUp(std::string formatedText) {
    do {
        timerTxt->text = Format(formatedText, Utility::FormatTime(timeInSeconds, false));
        co_await Seconds(1);
    } while (++timeInSeconds < Utility::hour);
}

void CountUpTimer::Wake() {
    if (!timerTxt) timerTxt = Object().Get<Label>();
}

void CountUpTimer::AppPaused(bool paused) { timeInSeconds += pause.Update(paused); }

}  // namespace brisklane
