#pragma once

#include "board/new_pieces/ColorDraw.h"
#include "board/new_pieces/PowerupSeeds.h"

namespace brisklane {

struct SpecialItemConfig;

// What a new piece became. Its type and colour also stand on the board.
struct GeneratedPiece {
    ItemsTypes type = ItemsTypes::NONE;
    // An ingredient's colour code, a special piece's template index from the level text, or -1.
    int color = -1;
    // Asked for by the level text, which then also gives the start layer and colour.
    bool fromLevelItems = false;
    int nLayer = 0;
    int startAtClr = 0;
    // Set for a special piece that came by chance; it is already counted.
    const SpecialItemConfig* special = nullptr;
};

// Chooses the type and colour of every new piece of a level, at the player's present skill.
class PieceGenerator {
public:
    PieceGenerator(LevelConfig& level, const PlayerSkillLevel& skill, engine::Random& random = engine::Random::Rules());
    // Can't be copied: its parts refer to each other.
    PieceGenerator(const PieceGenerator&) = delete;

    ColorDraw colors;
    PowerupSeeds powerups;
    PowerupSeeds patterns;
    // Ingredients that have left since the board last rested: they are on their way to the goal.
    int ingredientsGone = 0;

    // Chance that a weighted draw also avoids the colours beside and below.
    int levelStartPatternBreakProb = 50;
    // Chance that helping the player stops short of completing a power-up.
    float makeEasyPowupPreventProb = 50;
    bool makeHardExcludeTargetCol = true;

    // Called at the start of a refill, and before the board is filled.
    void UpdateCounts(const BoardData& board);
    // Decides which power-ups and patterns may come with this refill.
    void BeginRefill();
    // The player has moved: as many power-ups and patterns may come again.
    void OnMove();

    // Chooses what a piece without a pending type becomes. `exceptColor` is one colour to avoid; `onlyPlain` forbids
    // ingredients; `afterAutoMatch` draws by weight, whoever made the piece.
    GeneratedPiece GenColor(BoardData& board, Cell cell, int exceptColor = -1, bool onlyPlain = false,
                            bool afterAutoMatch = false);

private:
    GeneratedPiece Generate(BoardData& board, Cell cell, GenFrom source, int exceptColor, bool onlyPlain);
    GeneratedPiece TakeLevelItem(const BoardData& board, Cell cell, int exceptColor);
    int ChooseColor(BoardData& board, Cell cell, GenFrom source, int exceptColor);
    int DrawEasyColor(const BoardData& board, Cell cell);
    int DrawHardColor(const BoardData& board, Cell cell, int exceptColor);
    int DrawBreakingPatterns(const BoardData& board, Cell cell, int exceptColor);

    LevelConfig& level;
    engine::Random& random;
};

// Who colours one piece of a refill, from what the difficulty asks of the whole refill. Chances in percent.
GenFrom ChooseGenFrom(GenFrom mode, bool makeEasy, float makeEasyTargetColorProb, float makeEasyProb,
                      engine::Random& random);

}  // namespace brisklane
