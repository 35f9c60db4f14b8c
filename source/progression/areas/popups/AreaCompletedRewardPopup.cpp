/*
 * Offers the chest of a completed area and leads on to the celebration. Open packs the reward, the
 * area name and the follow-up into the popup's arguments. OnClaim unpacks them, grants the reward,
 * and hands the follow-up to the box popup that it opens. A flag on the area decides whether the
 * reward is still owed.
 */
#include "progression/areas/popups/AreaCompletedRewardPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "progression/areas/AreaBar.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/popups/AreaCompletedPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaCompletedRewardPopup);

namespace {

// Carries everything that the claim needs, so the popup keeps no state of its own between Open and
// OnClaim.
struct Contents {
    GenericRewardData reward;
    std::function<void()> closed;
    std::string areaName;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (reward, closed, areaName))

bool IsOwed(const std::string& areaName) {
    const WeakRef area = AreaManager::Instance().FindArea(areaName);
    return area && !area->CompletionRewardGivin();
}

}  // namespace

void AreaCompletedRewardPopup::Open(const AreaInfo& area) {
    const std::string& name = area.AreaName();
    // `name` is a reference, but the capture copies the string, so the check doesn't depend on
    // `area` being alive when it runs.
    PopupManager::Open(eGamePopups::AREA_COMPLETED_REWARD_POPUP,
                       PackArguments(Contents{area.RewardData(), [] { AreaCompletedPopup::Open(); }, name}),
                       {.atHub = true, .isWanted = [name] { return IsOwed(name); }});
}

const PopupSample sample({eGamePopups::AREA_COMPLETED_REWARD_POPUP},
                         [](auto) { AreaCompletedRewardPopup::Open(AreaManager::Instance().AreaList().front()); });

void AreaCompletedRewardPopup::InitData() {
    if (MusicBase* music = MusicBase::Instance().Get()) music->Stop();
    SoundBase::PlayLoopContinuous(&SoundBase::RewardBoxShakeLoop);
    OnClosing(SoundBase::StopLoopContinuous);
}

// Gives the reward and marks it as given in one transaction.
void AreaCompletedRewardPopup::OnClaim() {
    claimBtn->interactable = false;
    const auto [reward, closed, areaName] = UnpackArguments<Contents>();
    // Also covers an area that can't be found. In both cases the popup closes without granting
    // anything.
    if (!IsOwed(areaName)) return ClosePopup(false);
    {
        const SaveTransaction claim;
        // Needs no null check, because IsOwed has just found this area.
        AreaManager::Instance().FindArea(areaName)->SetCompletionRewardGivin(true);
        GenericBoxRewardPopup::Open(
            RewardChest::Gold, {.reward = GrantReward(reward), .closed = closed, .chest = chest}, {.forceOpen = true});
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "area_completed_reward", 0);
    AreaHub::Refresh();
    CloseWhenCovered();
}

void AreaCompletedRewardPopup::OnPopupCloseComplete() {
    if (AreaBar::Instance()) AreaBar::Instance()->MuralProgressUpdate(0, 0);
}

}  // namespace brisklane
