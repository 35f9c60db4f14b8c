/*
 * Takes an age from a slider, stores it in the profile, hands it to consent and analytics, and
 * then tells the caller. Enabled blocks the OK button, a movement of the slider releases it, and
 * OnOK saves, closes and calls back, in that order. The callback travels as the popup's argument.
 */
#include "meta_shell/dialogs/AgeGatePopup.h"

#include <cmath>

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Format.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/interfaces/Consent.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AgeGatePopup);

void AgeGatePopup::Open(std::function<void()> answered, PopupOptions options) {
    PopupManager::Open(eGamePopups::AGE_GATE_POPUP, {std::move(answered)}, options);
}

void AgeGatePopup::InitData() { AnalyticsWrapper::PostDataRequest("age_gate"); }

void AgeGatePopup::Enabled() {
    okBtn->SetActive(false);
    okBtnDisabled->SetActive(true);
}

// Rounds to the nearest whole year: 17.6 gives 18, where a plain cast would give 17.
int AgeGatePopup::Age() const { return static_cast<int>(std::nearbyint(AgeSlider->Value())); }

void AgeGatePopup::OnSliderChange() {
    // The plus marks an open end. With a maximum of 60, the far end shows "60+", but the age that
    // is saved is 60.
    AgeTxt->text = Format(AgeSlider->Value() == AgeSlider->Max() ? "{0:00}+" : "{0:00}", Age());
    okBtn->SetActive(true);
    okBtnDisabled->SetActive(false);
}

void AgeGatePopup::OnOK() {
    const int age = Age();
    {
        const SaveTransaction told;  // saved at once, so that no player is asked twice
        Player().UserAge = age;
    }
    Consent::Get().SetAge(age);
    AnalyticsWrapper::UpdateSessionAge(age);
    // Fetched before the popup closes, so that the call afterwards needs nothing from it.
    const auto answered = Argument<std::function<void()>>();
    ClosePopup(false);
    if (answered) answered();
    // The time goes out in whole milliseconds: 2.5 seconds become 2500.
    AnalyticsWrapper::PostDataResponse("age_gate", std::to_string(age),
                                       static_cast<int>(std::nearbyint(1000 * ActiveTime::Get().Seconds())));
}

}  // namespace brisklane
