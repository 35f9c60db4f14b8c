#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneSingleton.h"
#include "game/utilities/Utility.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

// A placeholder for a future screen. It has no tab and stays hidden until it is activated.
class CrewScreen : public SceneInstance<CrewScreen, Duplicate::DestroyNewComponent, BaseScreen> {
public:
    void OnScreenSelected() override {}
    void Enabled() override;

private:
    void Initialize() override { Object().SetActive(false); }
};
BOOST_DESCRIBE_STRUCT(CrewScreen, (BaseScreen), ())

DESCRIBE_COMPONENT(CrewScreen);

void CrewScreen::Enabled() {
    CustomAnalyticsEvent::SetCurrentScreen("screen_home", "CrewScreen");
    Utility::AddScreensInQueue("CrewScreen");
}

}  // namespace brisklane
