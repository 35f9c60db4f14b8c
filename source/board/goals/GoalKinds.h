#pragma once

#include <string_view>

#include "board/BoardTypes.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

struct TakeOff {
    // A clip in content/clips/pieces.xml that plays first, if not empty.
    std::string_view clip;
    // The maximum rotation during the flight, in degrees to either side.
    float turn = 0;
    // Seconds that the object waits before its clip starts.
    float collectionStartDelay = 0;
};

// The properties of a kind of goal: one row of the table in GoalKinds.cpp.
struct GoalKind {
    TargetType type = TargetType::NONE;
    // The id of a short text that tells the player what to do.
    const char* text = "";
    // The weight of a single unit when the progress of a level is computed.
    float weight = 0;
    TakeOff takeOff = {};
    // `nullptr` if another table has the image: that of pieces, cells, obstacles or generators.
    const char* image = nullptr;
};
const GoalKind& KindOf(TargetType goal);

// True if a piece of this type and colour counts for the goal. Always false for special pieces.
bool CountsFor(TargetType goal, ItemsTypes type, int color);
// NONE if there is no such colour.
TargetType GetItemTarget(int color);

// The kind of cells that count for the goal, or that belong to its obstacles. NONE if there is none.
SquareTypes GetTargetSquareType(TargetType goal);
bool SquareTypeMatchesTargetType(SquareTypes type, TargetType goal);
// True if the goal counts single cells of this kind, and not an obstacle on several cells.
bool CountsCellsOf(TargetType goal, SquareTypes type);
bool IsIngredientTarget(TargetType goal);

}  // namespace brisklane
