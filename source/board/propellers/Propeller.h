#pragma once

#include <optional>

#include "board/BoardActivity.h"
#include "board/pieces/Square.h"

namespace brisklane {

// A propeller in the air. It follows the piece that it was sent to, and hits with what it carries.
class Propeller : public Component {
public:
    // What it carries; PROPELLER for nothing.
    ItemsTypes ItemsType = ItemsTypes::PROPELLER;
    WeakRef<Square> TargetSq;
    // The hit is the work of the power-up that started here.
    WeakRef<Square> sourceSq;

    void HitTarget(Square& target, Square& source, ItemsTypes itemsType, float delay);
    // Turns to another cell from where it is.
    void HitTarget(Square& target, ItemsTypes itemsType);

private:
    Routine Fly(float delay, float seconds, bool first);
    // How its picture moves from where it is to its target.
    std::function<void(float)> Way(float seconds, bool first);
    void Aim(Square& target, ItemsTypes itemsType);
    void CreatePicture();
    void Hit();

    std::optional<Busy> inTheAir;
    // What stood on the target when it was chosen.
    WeakRef<Item> possibleTargetItem;
};

}  // namespace brisklane
