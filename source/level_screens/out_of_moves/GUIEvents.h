#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/GamePopups.h"

namespace brisklane {

using namespace engine;

// Lets the player look at the board before deciding about an offer. A tap anywhere or the back key opens the offer
// again.
class GUIEvents : public SceneInstance<GUIEvents, Duplicate::DestroyOldObject> {
public:
    void ActivateTapToReturn(eGamePopups popup);
    void TapToReturnDelegate();
    // False if the player wasn't looking at the board.
    bool StopLooking();

    WeakRef<SceneObject> tapToReturn;

    void Update() override;

private:
    void Initialize() override;
    eGamePopups prefailedPopup = eGamePopups::NONE;
};
BOOST_DESCRIBE_STRUCT(GUIEvents, (Component), (tapToReturn, TapToReturnDelegate))

}  // namespace brisklane
