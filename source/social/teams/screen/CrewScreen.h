#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

// A screen that is still to be filled: it has no tab, and stays hidden until somebody shows it.
class CrewScreen : public SceneInstance<CrewScreen, Second::LeavesAlone, BaseScreen> {
public:
    void OnScreenSelected() override {}
    void Enabled() override;

private:
    void Initialize() override { Object().SetActive(false); }
};
BOOST_DESCRIBE_STRUCT(CrewScreen, (BaseScreen), ())

}  // namespace brisklane
