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
    // None where what counts for it has one in its own table: the pieces, cells, obstacles and generators.
    const char* picture = nullptr;
};
const GoalKind& KindOf(TargetType goal);

// A destroyed piece. Special pieces have rules of their own.
bool CountsFor(TargetType goal, ItemsTypes type, int color);
// Of plain pieces of a colour.
TargetType GetItemTarget(int color);

// The cells whose layers, or whose obstacles, count for the goal; NONE for a goal without any.
SquareTypes GetTargetSquareType(TargetType goal);
bool SquareTypeMatchesTargetType(SquareTypes type, TargetType goal);
// The same for cells whose last layer itself is collected.
bool TakesLayersOf(TargetType goal, SquareTypes type);
bool IsIngredientTarget(TargetType goal);

}  // namespace brisklane
