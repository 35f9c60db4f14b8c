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

struct Contents {
    GenericRewardData reward;
    std::function<void()> closed;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (reward, closed))

}  // namespace

void AreaCompletedRewardPopup::Open(const GenericRewardData& reward) {
    PopupManager::Open(eGamePopups::AREA_COMPLETED_REWARD_POPUP,
                       InOrder(Contents{reward, [] { AreaCompletedPopup::Open(); }}));
}

void AreaCompletedRewardPopup::InitData() {
    if (MusicBase* music = MusicBase::Instance().Get()) music->Stop();
    SoundBase::PlayLoopContinuous(&SoundBase::RewardBoxShakeLoop);
    AtClosing(SoundBase::StopLoopContinuous);
}

// The reward and the note that it was given are stored as one.
void AreaCompletedRewardPopup::OnClaim() {
    claimBtn->interactable = false;
    const auto [reward, closed] = GivenInOrder<Contents>();
    AreaInfo* area = AreaManager::Instance().CurrentArea();
    if (area && !area->CompletionRewardGivin()) {
        const SavedTogether claim;
        area->SetCompletionRewardGivin(true);
        GrantReward(reward);
        CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "area_completed_reward", 0);
        FollowWith([chest = GenericBoxRewardPopup::Content{reward, closed}] {
            GenericBoxRewardPopup::Show(RewardChest::Gold, chest, {.forceOpen = true});
        });
    }
    AreaHub::Refresh();
    ClosePopup(false);
}

void AreaCompletedRewardPopup::OnPopupCloseComplete() {
    if (AreaBar::Instance()) AreaBar::Instance()->MuralProgressUpdate(0, 0);
}

}  // namespace brisklane
