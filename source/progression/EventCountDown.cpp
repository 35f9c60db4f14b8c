/*
 * Hands the end time of the quest or the season pass to the timer on the same object. This happens
 * in `Start`, so changing `event` later has no effect by itself.
 */
#include "progression/EventCountDown.h"

#include "engine/scene/Describe.h"
#include "game/timers/CountDownTimer.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(EventCountDown);

void EventCountDown::Start() {
    Object().Get<CountDownTimer>()->SetPstTime(event == TimedEvent::Quest ? QuestManager::Instance().QuestEndTime()
                                                                          : BattlePassManager::Instance().EndTime());
}

}  // namespace brisklane
