#include "social/teams/screen/CrewScreen.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(CrewScreen);

void CrewScreen::Enabled() {
    CustomAnalyticsEvent::SetCurrentScreen("screen_home", "CrewScreen");
    Utility::AddScreensInQueue("CrewScreen");
}

}  // namespace brisklane
