#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/timers/SecondsTimer.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/rewards/DailyLoginPopup.h"

namespace brisklane {

class DailyRewardIcon : public HomeIcon {
public:
    void OnDailyRewardClicked();

    void Wake() override;

private:
    void UpdateDailyRewardIcon();
};
BOOST_DESCRIBE_STRUCT(DailyRewardIcon, (HomeIcon), (OnDailyRewardClicked))

DESCRIBE_COMPONENT(DailyRewardIcon);

void DailyRewardIcon::Wake() {
    SecondsTimer::Init();
    SecondsTimer::Instance()->SecondUpdate.Add(this, &DailyRewardIcon::UpdateDailyRewardIcon);
    UpdateDailyRewardIcon();
}

// Update the icon every second, because a new day can begin and a gift can be claimed at any time.
void DailyRewardIcon::UpdateDailyRewardIcon() {
    Object().SetActive(DailyLoginPopup::IsDue() && !Player().IsFtueRunning());
}

void DailyRewardIcon::OnDailyRewardClicked() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    DailyLoginPopup::Open();
}

}  // namespace brisklane
