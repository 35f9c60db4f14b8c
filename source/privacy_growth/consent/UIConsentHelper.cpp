/*
 * Measures how long a question's screen stays open, and lets the player change the age there. The
 * base class takes the time and calls the derived class on opening and closing; the age version
 * reports the last chosen age.
 */
#include "privacy_growth/consent/UIConsentHelper.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"
#include "game/profile/LocalDataManager.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/consent/ConsentServices.h"

namespace brisklane {

DESCRIBE_COMPONENT(UIConsentAgeHelper);

void UIConsentHelper::Enabled() {
    shownAt = Clock::RealTime();
    TriggerDataReqEvent();
}

void UIConsentHelper::Disabled() { TriggerDataRespEvent(static_cast<int>((Clock::RealTime() - shownAt) * 1000)); }

void UIConsentAgeHelper::TriggerDataReqEvent() {
    // Without a choice, closing the screen reports this age.
    age = ConsentManager::Instance().GetData().GetCalculatedAge();
    shown->text = std::to_string(age);
    AnalyticsWrapper::PostDataRequest("age_gate");
}

void UIConsentAgeHelper::TriggerDataRespEvent(int milliseconds) {
    AnalyticsWrapper::UpdateSessionAge(age);
    AnalyticsWrapper::PostDataResponse("age_gate", std::to_string(age), milliseconds);
}

void UIConsentAgeHelper::SetAge(int years) {
    age = years;
    shown->text = std::to_string(age);
    ConsentManager& manager = ConsentManager::Instance();
    manager.SetAge(years);
    Player().UserAge = years;
    // The new age must be set first, because the child check reads it. An earlier yes is applied
    // as no for a child.
    ConsentServices::ApplyGdprConsent(manager.GetData().gdprConsent == true && !manager.GetData().IsCoppaUser());
}

}  // namespace brisklane
