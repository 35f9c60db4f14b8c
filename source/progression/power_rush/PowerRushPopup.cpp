/*
 * Shows the tiers of the power rush with their power-ups, the player's tier on a slider, and the
 * remaining time. When opened for a new tier, it first shows the tier below, with the ways out
 * hidden. Once the popup is open, the slider rises to the new tier, and only then can the player
 * close it. While it is open, it follows the manager's EventUpdate and RoundChanged.
 */
#include "progression/power_rush/PowerRushPopup.h"

#include "board/goals/GoalKinds.h"
#include "board/panel/GoalIcon.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "progression/power_rush/PowerRushEventManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushTierPanel);
DESCRIBE_COMPONENT(PowerRushPopup);

constexpr float riseSeconds = 0.5f;

void PowerRushPopup::Open(bool tierChanged) {
    PopupManager::Open(eGamePopups::POWER_RUSH_EVENT, {tierChanged}, {.atHub = tierChanged});
}

void PowerRushPopup::InitData() {
    // At tier 0 there is no rise to show, so the popup opens as usual, with its exits.
    showTierChange = Argument<bool>() && PowerRush::Get().CurrentTier() > 0;
    SetExitsActive(!showTierChange);
    ShowRound();
    if (const auto rush = PowerRushEventManager::Instance()) {
        rush->EventUpdate.Add(this, &PowerRushPopup::ShowTime);
        rush->RoundChanged.Add(this, &PowerRushPopup::OnRoundChanged);
    }
    ShowTime();
}

void PowerRushPopup::OnRoundChanged() {
    if (PowerRush::Get().UpdateRound())
        ShowRound();
    else
        CloseAsOutdated();
}

void PowerRushPopup::ShowRound() {
    FillTiers();
    const int tier = PowerRush::Get().CurrentTier();
    // With a rise to tier 2, the slider starts at 1. The tier is checked again because another
    // event may have started since InitData, and 0 must not become -1.
    const int shown = showTierChange && tier > 0 ? tier - 1 : tier;
    slider->Object().SetActive(tier > 0);
    slider->SetMax(PowerRushEventManager::MaxTier);
    slider->SetValue(static_cast<float>(shown));
    ShowTier(shown);
}

void PowerRushPopup::FillTiers() {
    for (int tier = 1; const WeakRef<PowerRushTierPanel>& panel : tiers) {
        const std::vector<ItemsTypes> powerups = PowerRushEventManager::Instance()
                                                     ? PowerRushEventManager::Instance()->PowerupsOf(tier++)
                                                     : std::vector<ItemsTypes>();
        // Goes through all pictures, not just the power-ups, so that those left over from an
        // earlier fill are hidden.
        for (std::size_t place = 0; place < panel->powerups->ChildCount(); ++place) {
            SceneObject& picture = panel->powerups->Child(place);
            picture.SetActive(place < powerups.size());
            if (place < powerups.size())
                picture.Need<Image>().sprite = GetTargetSprite(GetPowerupTarget(powerups[place]));
        }
    }
}

void PowerRushPopup::ShowTime() {
    if (PowerRush::Get().UpdateRound()) timer->text = PowerRushEventManager::Instance()->TimeLeft();
}

void PowerRushPopup::ShowTier(int tier) {
    // Tiers count from 1, so 0 highlights none.
    for (int each = 1; const WeakRef<PowerRushTierPanel>& panel : tiers) panel->highlight->SetActive(each++ == tier);
}

void PowerRushPopup::SetExitsActive(bool on) {
    for (const WeakRef<SceneObject>& way : waysOut) way->SetActive(on);
}

void PowerRushPopup::OnPopupOpenComplete() {
    if (!showTierChange) return;
    const int tier = PowerRush::Get().CurrentTier();
    SoundBase::PlayOneShot(&SoundBase::thunderSFX);
    // Runs on unscaled time, so that it also ends while the game is paused; the exits come back
    // only at its end.
    Tween::Value(*this, slider->Value(), static_cast<float>(tier), riseSeconds,
                 [this](float value) { slider->SetValue(value); },
                 {.unscaled = true, .end = [self = WeakRef(this), tier] {
                      self->ShowTier(tier);
                      // Must be cleared, because ClosePopup does nothing while it is set.
                      self->showTierChange = false;
                      self->SetExitsActive(true);
                  }});
}

void PowerRushPopup::ClosePopup(bool playSound) {
    if (!showTierChange) BasePopup::ClosePopup(playSound);
}

}  // namespace brisklane
