#pragma once

#include <string_view>

#include "board/BoardTypes.h"

// What counts for which kind of goal.
namespace brisklane {

// A destroyed piece. Special pieces have rules of their own.
bool CountsFor(TargetType goal, ItemsTypes type, int color);
// Of plain pieces of a colour.
constexpr TargetType GetItemTarget(int color) {
    return static_cast<TargetType>(static_cast<int>(TargetType::ITEM1) + color);
}
TargetType GetSpecialTarget(SpecialItemType kind);

// The cells whose layers, or whose obstacles, count for the goal; NONE for a goal without any.
SquareTypes GetTargetSquareType(TargetType goal);
bool CountsFor(TargetType goal, SquareTypes type);
// The same for cells whose last layer itself is collected.
bool TakesLayersOf(TargetType goal, SquareTypes type);
bool IsIngredientTarget(TargetType goal);

// How what counts for a goal leaves the board.
struct TakeOff {
    // A clip of content/clips/pieces that it plays first; empty for none.
    std::string_view clip;
    // Degrees that it may turn on its way, to either side.
    float turn = 0;
    // Seconds that it lies where it was freed, before all this.
    float collectionStartDelay = 0;
};
TakeOff GetTakeOff(TargetType goal);

// How much one unit of the goal weighs in what the player has done of the level.
float GetCompletionScale(TargetType goal);

}  // namespace brisklane
