#pragma once

#include <vector>

#include "board/pieces/Square.h"
#include "engine/core/Event.h"

namespace brisklane {

struct OutlineLook;

// Finds moves and shows one to a player who hesitates.
class AI {
public:
    explicit AI(LevelManager& level) : level(level) {}

    // A board without pieces counts as having a move. With `bShowTip` the best one becomes the next hint.
    bool IsMovePossible(bool bShowTip);
    // Starts the wait for the next hint, or for the news that there is no move.
    void StartRoutine_CheckPossibleCombine();
    // Clears everything that a hint put on the board.
    void OnMove();
    // Draws a border around the cells that a lesson is about, and a stronger one around those whose pieces it wants to
    // change places. They stay until they are cleared.
    void StartRoutine_CreateFTUEBorder(const std::vector<Square*>& shown, const std::vector<Square*>& nextMoveSqueres);
    void ClearBorder();

    // The player may move, but can't.
    Event<> OnNoMove;

private:
    // Whether the game waits for a move of the player.
    bool IsAwaited() const;
    Routine CheckPossibleCombine();
    Routine ShowHint(std::vector<WeakRef<Item>> pieces, std::vector<Cell> cells, std::string movement);
    void CreateBorder(const std::vector<Square*>& squares, const OutlineLook& look);

    LevelManager& level;
    RoutineHandle search;
    RoutineHandle hint;
    std::vector<WeakRef<Item>> nextMoveItems;
    std::vector<WeakRef<SceneObject>> borders;
};

}  // namespace brisklane
