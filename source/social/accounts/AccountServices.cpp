/*
 * Registers itself as the source of account and active-time answers for lower layers, and listens
 * for memory warnings. `Update` adds up the time, while the first warning sets a flag that stays
 * set.
 */
#include "social/accounts/AccountServices.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "engine/core/Clock.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AccountServices);

void AccountServices::Initialize() {
    BackendFacade::Register();
    ActiveTime::Register();
    MemoryWarning::Instance().given.Add(this, &AccountServices::WarnOfMemory);
}

// Starts from the clock's present value, not from zero, so the time before this scene object
// started counts as well.
void AccountServices::Start() { seconds = Clock::RealTime(); }

void AccountServices::Update() {
    // Without a popup manager no popup can be open, so the time counts.
    if (!PopupManager::Instance() || !PopupManager::Instance()->IsPopupOpenedOrOpening()) seconds += Clock::FrameTime();
}

std::string AccountServices::UserId() { return Account().UserId(); }

void AccountServices::WarnOfMemory() {
    // `exchange` sets the flag and returns its old value: later warnings end here, without further
    // events or another `FreeMemory`.
    if (std::exchange(lowMemory, true)) return;
    CustomAnalyticsEvent::LogEvent("warning", {{"type", "memory"}, {"sub_type", "low"}, {"value", 0}},
                                   eAnalyticsEventReportingType::Firebase);
    WarningParameters warning;
    warning.Type = "memory";
    warning.SubType = "low";
    warning.Value = 0;
    AnalyticsPostEventHelper::PostWarningEvent(warning);
    FreeMemory();
}

}  // namespace brisklane
