#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// The picture of a piece, below it. Boards that nobody sees have none.
class PieceLook : public Component {
public:
    WeakRef<SpriteRenderer> body;
    // Seen in the body's place: the figure of a power-up, which moves by itself.
    WeakRef<Skeleton> figure;

    // Shows a plain piece by its colour, an ingredient by its code, a power-up by its type.
    void Show(ItemsTypes type, int color);
    void SetVisible(bool on);
    // A picture below this one that is shown and hidden with it.
    void Carry(SceneObject& picture);
    // Lifts the picture over those of other pieces, or lets it down again.
    void Raise(int by);

    // A trigger of content/animators/piece.xml.
    void Play(const std::string& trigger);
    // Moves the picture to where a power-up forms, so many cells to the right and below, and ends it there.
    void Gather(int cols, int rows);
};
BOOST_DESCRIBE_STRUCT(PieceLook, (Component), (body))

}  // namespace brisklane
