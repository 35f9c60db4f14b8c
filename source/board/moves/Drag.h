#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Square.h"

namespace brisklane {

// The piece that the player is dragging, and the swap that follows.
class Drag {
public:
    explicit Drag(LevelManager& level) : level(level) {}

    void Begin(Item& item, Vec2 point);
    // Returns true if the drag becomes a swipe.
    bool MoveTo(Vec2 point);
    // Ends the drag, unless its swap has started, or is waiting until the player can move.
    void End();
    // Call this when the player can move for the first time. Carries out a swap that came too early.
    void StartEarlySwap();
    // Swaps the piece with its neighbour in this direction, if that is allowed. (1, 0) is right, (0, 1) is down.
    void SwitchDirection(Coord towards);
    void Reset();

private:
    bool IsSwiped() const { return direction != Coord{}; }
    Routine Swap();
    Routine SwapPieces();
    // The helping hand swaps any two neighbours, without using up a move.
    Routine BringHand(Vec2 from, Vec2 to);
    void ReturnHand();
    Routine AnimateSwap(WeakRef<Item> dragged, WeakRef<Item> switched, Vec2 from, Vec2 to);
    Routine AnimateMerge(WeakRef<Item> switched, Vec2 to);
    bool IsAllowed(const Square& from, const Square& to) const;
    void RejectSwap(Item& dragged, Item* switched);
    std::pair<ItemsTypes, ItemsTypes> Types() const;

    LevelManager& level;
    WeakRef<Item> item;
    Vec2 start;
    Coord direction;
    bool switching = false;
    // The types of the two pieces when the player swiped too early. The swap is only carried out if they are still the
    // same.
    std::pair<ItemsTypes, ItemsTypes> swipedTypes;
};

}  // namespace brisklane
