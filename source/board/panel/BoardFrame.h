#pragma once

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class LevelManager;

// Moves the level's camera so that the board fills the space that the panel and the controls leave free.
class BoardFrame : public Component {
public:
    // Has the size and position of the board when it isn't moving. Contains the decorations on the board's frame.
    WeakRef<SceneObject> edges;
    // A character who looks over the upper edge of the board, if there is enough space. In a wide window, she looks
    // over the tray of tools.
    WeakRef<SceneObject> visitor;
    // The background of the tools, where there is space for two rows of them. It fades together with the tools.
    WeakRef<CanvasGroup> tray;
    float visitorHeight = 175;
    WeakRef<SceneObject> upperSprig;
    WeakRef<SceneObject> lowerSprig;

    void LateUpdate() override;

private:
    void Decorate(const LevelManager& level, float cell, bool hasFlowersAbove);
    void MoveVisitorToTray();
};
BOOST_DESCRIBE_STRUCT(BoardFrame, (Component), (edges, visitor, tray, visitorHeight, upperSprig, lowerSprig))

}  // namespace brisklane
