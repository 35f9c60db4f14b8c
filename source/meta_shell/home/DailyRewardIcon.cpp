#include "meta_shell/home/DailyRewardIcon.h"

#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/timers/SecondsTimer.h"
#include "meta_shell/rewards/DailyLoginPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(DailyRewardIcon);

void DailyRewardIcon::Wake() {
    SecondsTimer::Init();
    SecondsTimer::Instance()->SecondUpdate.Add(this, &DailyRewardIcon::UpdateDailyRewardIcon);
    UpdateDailyRewardIcon();
}

// A new day may begin, and a gift be claimed, at any time.
void DailyRewardIcon::UpdateDailyRewardIcon() {
    Object().SetActive(DailyLoginPopup::IsDue() && !Player().IsFtueRunning());
}

void DailyRewardIcon::OnDailyRewardClicked() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    DailyLoginPopup::Open();
}

}  // namespace brisklane
