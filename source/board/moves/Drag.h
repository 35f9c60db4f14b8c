#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Square.h"

namespace brisklane {

// The piece under the player's finger, and the swap that its drag becomes.
class Drag {
public:
    explicit Drag(LevelManager& level) : level(level) {}

    void Begin(Item& item, Vec2 point);
    // True when the drag becomes a swipe.
    bool MoveTo(Vec2 point);
    // Ends the drag, unless its swap has begun or waits for the board to open.
    void End();
    // The player may move from now on: a swap that came too early follows.
    void Open();
    // Swaps with the neighbour in this direction, if that is allowed: (1, 0) is right, (0, 1) down.
    void SwitchDirection(Coord towards);
    void Reset();

private:
    // The player has chosen a direction.
    bool IsSwiped() const { return direction != Coord{}; }
    Routine CatchAndLog();
    Routine Switching();
    Routine Exchange(WeakRef<Item> dragged, WeakRef<Item> switched, Vec2 from, Vec2 to);
    Routine Merge(WeakRef<Item> switched, Vec2 to);
    bool IsAllowed(const Square& from, const Square& to) const;
    void Refuse(Item& dragged, Item* switched);
    std::pair<ItemsTypes, ItemsTypes> Types() const;

    LevelManager& level;
    WeakRef<Item> item;
    Vec2 start;
    Coord direction;
    bool switching = false;
    // The types of the two pieces at the moment of a swap that came too early. It follows only if they are still the
    // same.
    std::pair<ItemsTypes, ItemsTypes> meant;
};

}  // namespace brisklane
