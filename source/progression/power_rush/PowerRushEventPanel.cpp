/*
 * Renews the remaining time whenever the manager raises EventUpdate, and hides its object while no
 * event is running. Wake also does this at once, so that the panel doesn't show old text until the
 * next update.
 */
#include "progression/power_rush/PowerRushEventPanel.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/power_rush/PowerRushPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushEventPanel);

void PowerRushEventPanel::Wake() {
    if (const auto rush = PowerRushEventManager::Instance())
        rush->EventUpdate.Add(this, &PowerRushEventPanel::TimeUpdate);
    TimeUpdate();
}

void PowerRushEventPanel::TimeUpdate() {
    const bool runs = PowerRush::Get().UpdateRound();
    timer->text = runs ? PowerRushEventManager::Instance()->TimeLeft() : "FETCHING";
    Object().SetActive(runs);
}

void PowerRushEventPanel::OnPowerRushClick() {
    PowerRushPopup::Open(false);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace brisklane
