#pragma once

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class LevelManager;

// Moves the level's camera so that the board fills the room that the panel and the controls leave.
class BoardFrame : public Component {
public:
    // As large as the board while it rests: holds what grows on the board's frame.
    WeakRef<SceneObject> edges;
    // Looks over the board's upper edge, where there is room; in a wide window over the tray of the tools.
    WeakRef<SceneObject> visitor;
    // Behind the tools, where they have room for two rows. It fades with them.
    WeakRef<CanvasGroup> tray;
    float visitorHeight = 175;
    WeakRef<SceneObject> upperSprig;
    WeakRef<SceneObject> lowerSprig;

    void LateUpdate() override;

private:
    void Decorate(const LevelManager& level, float cell, bool hasFlowersAbove);
    void StandAside();
};
BOOST_DESCRIBE_STRUCT(BoardFrame, (Component), (edges, visitor, tray, visitorHeight, upperSprig, lowerSprig))

}  // namespace brisklane
