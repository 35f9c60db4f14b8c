#pragma once

#include <string_view>

#include "board/BoardTypes.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

// What counts for which kind of goal.
namespace brisklane {

// How what counts for a goal leaves the board.
struct TakeOff {
    // A clip of content/clips/pieces that it plays first; empty for none.
    std::string_view clip;
    // Degrees that it may turn on its way, to either side.
    float turn = 0;
    // Seconds that it lies where it was freed, before all this.
    float collectionStartDelay = 0;
};

// What a kind of goal is: one row of the table in GoalKinds.cpp.
struct GoalKind {
    TargetType type = TargetType::NONE;
    // A text's id: what to do for it, in a few words.
    const char* text = "";
    // How much one unit of it weighs in what the player has done of the level.
    float weight = 0;
    TakeOff takeOff = {};
    // None where what counts for the goal has a picture in a table of its own: the pieces, cells, obstacles and
    // generators.
    const char* picture = nullptr;
};
const GoalKind& KindOf(TargetType goal);

// Whether a destroyed piece counts for the goal. Special pieces have rules of their own.
bool CountsFor(TargetType goal, ItemsTypes type, int color);
// The goal that collects plain pieces of a colour; NONE for a number that is no colour.
TargetType GetItemTarget(int color);

// The cells whose layers, or whose obstacles, count for the goal; NONE for a goal without any.
SquareTypes GetTargetSquareType(TargetType goal);
bool SquareTypeMatchesTargetType(SquareTypes type, TargetType goal);
// Whether the goal collects the layers of such cells, and not an obstacle that stands on them.
bool TakesLayersOf(TargetType goal, SquareTypes type);
bool IsIngredientTarget(TargetType goal);

}  // namespace brisklane
