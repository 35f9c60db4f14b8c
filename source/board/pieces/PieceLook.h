#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Figure.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// The picture of a piece, below it. Boards that nobody sees have none.
class PieceLook : public Component {
public:
    Ref<SpriteRenderer> body;
    // Of a power-up that moves by itself, in the body's place.
    Ref<Figure> figure;

    // Of a plain piece by its colour, of an ingredient by its code, of a power-up by its type.
    void Show(ItemsTypes type, int color);
    void SetVisible(bool on);
    // A picture below this one that is shown and hidden with it.
    void Carry(SceneObject& picture);
    // Lifts it over the others, or lets it down again.
    void Raise(int by);

    // A trigger of content/animators/piece.xml.
    void Play(const std::string& trigger);
    // Ends where a power-up forms, so many cells to the right and below.
    void Gather(int cols, int rows);
};
BOOST_DESCRIBE_STRUCT(PieceLook, (Component), (body))

}  // namespace brisklane
