#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/HomeScreens.h"

namespace brisklane {

using namespace engine;

class AreaController;

// Creates a mural below `parent`. `name` is that of an area, or "league". Returns `nullptr` if the mural can't be
// loaded, which is also logged, or if `parent` has been destroyed in the meantime.
Task<WeakRef<SceneObject>> CreateMural(std::string name, WeakRef<SceneObject> parent);

// The picture behind the hub's screens: the mural of the current area, or of the league while it is active.
class MuralManager : public SceneInstance<MuralManager, Duplicate::DestroyNewComponent>, public Murals {
public:
    // Keeps the old mural until the new one is ready, and for good if loading fails. Always calls `callback`. If
    // several requests are under way, only the last one counts.
    void LoadNewMural(std::string name, std::function<void()> callback = {});
    // Loads the mural of the current area or the league.
    void LoadHomeMural(std::function<void()> callback = {}) override;
    SceneObject* Gardener() override;
    // Hide the mural while another screen covers it. Otherwise, its animations make the game redraw everything above
    // it.
    void SetVisible(bool visible);
    // `nullptr` if there is no mural or it is that of the league.
    WeakRef<AreaController> Area() const;

    WeakRef<SceneObject> panel;
    WeakRef<SceneObject> metaCharacter;

private:
    void Initialize() override;
    Routine Load(std::string name, std::function<void()> callback);

    WeakRef<SceneObject> muralGo;
    int requests = 0;
};
BOOST_DESCRIBE_STRUCT(MuralManager, (Component), (panel, metaCharacter))

}  // namespace brisklane
