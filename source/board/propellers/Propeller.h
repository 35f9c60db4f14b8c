#pragma once

#include <optional>

#include "board/BoardActivity.h"
#include "board/pieces/Square.h"

namespace brisklane {

// A propeller in the air. It follows the piece at which it was aimed, and fires the power-up that it carries.
class Propeller : public Component {
public:
    // The power-up that it carries, or PROPELLER if it carries none.
    ItemsTypes ItemsType = ItemsTypes::PROPELLER;
    WeakRef<Square> TargetSq;
    // The cell where the propeller started. The hit counts as a blast from there.
    WeakRef<Square> sourceSq;

    void HitTarget(Square& target, Square& source, ItemsTypes itemsType, float delay);
    // Sends the propeller to another cell, from its current position.
    void HitTarget(Square& target, ItemsTypes itemsType);

private:
    Routine Fly(float delay, float seconds, bool first);
    // Returns an animation from the current position to the target.
    std::function<void(float)> CreateFlightPath(float seconds, bool first);
    void Aim(Square& target, ItemsTypes itemsType);
    void CreateImage();
    void Hit();

    std::optional<Busy> inTheAir;
    // The piece that was in the target cell when the propeller was aimed.
    WeakRef<Item> possibleTargetItem;
};

}  // namespace brisklane
