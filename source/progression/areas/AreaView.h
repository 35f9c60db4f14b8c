#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

using namespace engine;

// Hides the hub's buttons so that the whole area is visible: while something is being built, during dialogues, and when
// the player visits a completed area.
class AreaView : public SceneInstance<AreaView, Duplicate::DestroyOldObject> {
public:
    void Update() override;

    void ShowFullScreenMode(bool immediate = false);
    void HideFullScreenMode();

    // Starts a visit to a completed area. Its mural must be loaded already.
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
