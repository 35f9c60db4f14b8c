#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/HomeScreens.h"

namespace brisklane {

using namespace engine;

class AreaController;

// Makes the mural of an area, or "league", below `parent`; its name is the key of its content. None when it can't be
// made, with a log line, or when the parent has gone meanwhile.
Task<WeakRef<SceneObject>> CreateMural(std::string name, WeakRef<SceneObject> parent);

// The picture behind the home screens: the area that the player is decorating, or the league's while one runs.
class MuralManager : public SceneInstance<MuralManager, Duplicate::LeavesAlone>, public Murals {
public:
    // The old mural stays until the new one is ready, and for good when there is no new one. The callback comes in
    // any case. Of several requests the last one counts.
    void LoadNewMural(std::string name, std::function<void()> callback = {});
    // Loads the mural that belongs there now.
    void LoadHomeMural(std::function<void()> callback = {}) override;
    // Off while another screen covers it: what moves there would have all that lies over it drawn anew.
    void SetVisible(bool visible);
    // None while there is no mural, and for the league's.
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
