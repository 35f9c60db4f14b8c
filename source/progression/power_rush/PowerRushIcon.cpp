#include "progression/power_rush/PowerRushIcon.h"

#include <algorithm>

#include "engine/data/Preferences.h"
#include "engine/draw/Image.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "progression/power_rush/GameEventsData.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/power_rush/PowerRushEventPanel.h"
#include "progression/power_rush/PowerRushPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushIcon);

namespace {

// True if the popup still opens for players of this level when they reach a new tier.
bool IsShowcased() {
    const int last = gameEventsData->PowerRushEventData.TierChangeShowcaseLevel;
    return Preferences::GetInt(PowerRushEventManager::POPUP_TIERCHANGE_SHOWN) == 0 &&
           Player().CurrentMatchThreeLevel < last;
}

}  // namespace

void PowerRushIcon::Initialize() {
    if (const auto rush = PowerRushEventManager::Instance())
        rush->TierChanged.Add(WeakRef<WeakRefTarget>(this), [this] { ShowTier(PowerRush::Get().CurrentTier()); });
}

// Shows the tier from before the level first, so that the player sees how the level changes it.
void PowerRushIcon::Prepare() {
    // Get the current tier first: if another event has started, that clears the tier from before the level.
    const int now = PowerRush::Get().CurrentTier();
    ShowTier(MetaIngameDataBridge::Instance().LoadingMetaFromGame
                 ? MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel
                 : now);
}

void PowerRushIcon::Init() {
    Object().Need<PowerRushEventPanel>().TimeUpdate();
    const int tier = PowerRush::Get().CurrentTier();
    if (const auto rush = PowerRushEventManager::Instance()) rush->ForgetLevel();
    if (tier > shownTier)
        ChangeTier(tier);
    else
        ShowTier(tier);
}

void PowerRushIcon::ShowTier(int tier) {
    shownTier = tier;
    constexpr const char* pictures[] = {"events/bolt_0", "events/bolt_1", "events/bolt_2", "events/bolt_3"};
    tierImage->sprite = pictures[std::clamp(tier, 0, PowerRushEventManager::MaxTier)];
}

void PowerRushIcon::ChangeTier(int to) {
    newTier = to;
    const char* clip = shownTier <= 0 ? "TierChangeFromNone" : "TierChangeAnim";
    clips->Play(clip);
    if (!IsShowcased()) return;
    if (to == PowerRushEventManager::MaxTier) Preferences::SetInt(PowerRushEventManager::POPUP_TIERCHANGE_SHOWN, 1);
    CallLater(clips->Length(clip), [] { PowerRushPopup::Open(true); });
}

void PowerRushIcon::ChangeSpriteToNewTier() { ShowTier(newTier); }
void PowerRushIcon::PlayThunderSound() { SoundBase::PlayOneShot(&SoundBase::thunderSFX); }

}  // namespace brisklane
