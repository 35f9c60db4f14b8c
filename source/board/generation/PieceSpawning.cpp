/*
 * Makes no pieces and allows no ingredients; its one effect is to clear the cascade's
 * thrivingBlockDestroyed flag when GenerateThrivingBlock is called.
 */
#include "board/generation/PieceSpawning.h"

#include "board/LevelManager.h"
#include "board/cascade/Cascade.h"

namespace brisklane {

bool PieceSpawning::GenerateNewItems(bool, const std::vector<Square*>*) { return false; }
bool PieceSpawning::CanGenerateIngredientAtCol(const TargetData&, int) const { return false; }
void PieceSpawning::GenerateThrivingBlock() { level.cascade->thrivingBlockDestroyed = false; }

}  // namespace brisklane
