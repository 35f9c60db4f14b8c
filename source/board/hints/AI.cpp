#include "board/hints/AI.h"

#include "board/LevelManager.h"
#include "board/matching/MoveFinder.h"

namespace brisklane {

bool AI::IsMovePossible(bool) { return brisklane::IsMovePossible(level.Board()); }
void AI::StartRoutine_CheckPossibleCombine() {}
void AI::OnMove() {}
void AI::StartRoutine_CreateFTUEBorder(const std::vector<Square*>&) {}
void AI::ClearBorder() {}

}  // namespace brisklane
