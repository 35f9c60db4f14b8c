#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;
struct TargetData;

// Where new pieces come from outside a fall, and what they may be: ingredients, special pieces, thriving blocks.
class PieceSpawning {
public:
    explicit PieceSpawning(LevelManager& level) : level(level) {}

    // Fills the empty squares, or only those given. True when a piece was made.
    bool GenerateNewItems(bool falling, const std::vector<Square*>* onlyGenForSqList = nullptr);
    bool CanGenerateIngredientAtCol(const TargetData& ingrTargetData, int col) const;
    // Once a move, when the board has settled.
    void GenerateThrivingBlock();

private:
    LevelManager& level;
};

}  // namespace brisklane
