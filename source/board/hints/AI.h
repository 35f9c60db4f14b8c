#pragma once

#include <vector>

#include "board/pieces/Square.h"
#include "engine/core/Event.h"

namespace brisklane {

struct OutlineLook;

// Finds possible moves, and shows one of them if the player hesitates.
class AI {
public:
    explicit AI(LevelManager& level) : level(level) {}

    // Also returns true if the board has no pieces. With `bShowTip`, the best move becomes the next hint.
    bool IsMovePossible(bool bShowTip);
    // Starts to wait for the next hint. If there is no possible move, fires `OnNoMove`.
    void StartRoutine_CheckPossibleCombine();
    // Removes everything that a hint shows on the board.
    void OnMove();
    // Draws a border around the cells that a tutorial explains, and a stronger one around the pieces that it wants the
    // player to swap. The borders stay until `ClearBorder` is called.
    void StartRoutine_CreateFTUEBorder(const std::vector<Square*>& shown, const std::vector<Square*>& nextMoveSqueres);
    void ClearBorder();

    Event<> OnNoMove;

private:
    bool CanShowHint() const;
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
