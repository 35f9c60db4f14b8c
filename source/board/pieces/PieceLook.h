#pragma once

#include "board/BoardTypes.h"
#include "engine/draw/SpriteRenderer.h"

namespace brisklane {
using namespace engine;

class Item;

// The picture of a piece, below it. Boards that nobody sees have none.
class PieceLook : public Component {
public:
    Ref<SpriteRenderer> body;

    // Of a plain piece by its colour, of an ingredient by its code, of a power-up by its type.
    void Show(ItemsTypes type, int color);
    void ShowSprite(Sprite sprite) { body->sprite = std::move(sprite); }
    void SetVisible(bool on);
    // Lifts it over the others, or lets it down again.
    void Raise(int by) { body->order += by; }

    // Short movements: "appear", "destroy", "disAppear", "stop" (it lands), "wrongMatchL" and its kind, "bomb", "tip".
    // The end of "destroy" is told to the piece.
    void Play(std::string_view trigger);
    // Goes where a power-up forms, and ends there as with "destroy".
    void Gather(Vec2 way);
    // Back to rest.
    void Rest();

private:
    Routine Pulse(float seconds, float from, float middle, float to);
    Routine Nudge(Vec2 way);
    Routine Vanish();
    Routine GatherCor(Vec2 way);
    void TellEnd();

    RoutineHandle movement;
};
BOOST_DESCRIBE_STRUCT(PieceLook, (Component), (body))

}  // namespace brisklane
