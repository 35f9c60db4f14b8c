#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// The image of a piece. Only exists if the board is rendered.
class PieceLook : public Component {
public:
    WeakRef<SpriteRenderer> body;
    // The animated figure of a power-up. Replaces `body`.
    WeakRef<Skeleton> figure;

    // Shows a plain piece by its colour, an ingredient by its colour code, or a power-up by its type.
    void Show(ItemsTypes type, int color);
    void SetVisible(bool on);
    // Shows and hides a child image together with this one.
    void SyncVisibility(SceneObject& image);
    void Raise(int by);

    // `trigger` is defined in content/animators/piece.xml.
    void Play(const std::string& trigger);
    // Moves the image to the cell where a power-up appears (`cols` to the right, `rows` down), and lets it disappear
    // there.
    void Gather(int cols, int rows);
};
BOOST_DESCRIBE_STRUCT(PieceLook, (Component), (body))

}  // namespace brisklane
