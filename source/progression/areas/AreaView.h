#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

using namespace engine;

// Clears the home screen away, so that the area is seen whole: while something is built or told, and for a visit to a
// finished area.
class AreaView : public SceneInstance<AreaView, Duplicate::Replaces> {
public:
    void Update() override;

    void ShowFullScreenMode();
    void HideFullScreenMode();

    // The visit: its mural is there already.
    void LoadCompletedWorld();
    void BackToHomeDelegate();

    WeakRef<SceneObject> backToHomeBtn;

private:
    void Initialize() override;
    Routine LoadCurrentWorld();

    bool isFullScreen = false;
    std::optional<AwayFromHub> visit;
};
BOOST_DESCRIBE_STRUCT(AreaView, (Component), (backToHomeBtn, BackToHomeDelegate))

}  // namespace brisklane
