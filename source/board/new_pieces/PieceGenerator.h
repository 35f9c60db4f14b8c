#pragma once

#include "board/new_pieces/ColorGenerator.h"
#include "board/new_pieces/PowerupSeeds.h"

namespace brisklane {

struct SpecialItemConfig;

// The result for a new piece. Its type and colour are also set on the board.
struct GeneratedPiece {
    ItemsTypes type = ItemsTypes::NONE;
    // The colour of a plain piece, an ingredient's colour code, or a special piece's number in level texts. -1 if
    // `special` is set.
    int color = -1;
    // True if the level's text defines this piece, including its layer and colour at the start.
    bool fromLevelItems = false;
    int nLayer = 0;
    int startAtClr = 0;
    // Set for a special piece that was chosen at random. It is already counted.
    const SpecialItemConfig* special = nullptr;
};

// Chooses the type and colour of every new piece in a level, depending on the player's current skill.
class PieceGenerator {
public:
    PieceGenerator(LevelConfig& level, const PlayerSkillLevel& skill, engine::Random& random = engine::Random::Rules());
    // Not copyable, because its parts refer to each other.
    PieceGenerator(const PieceGenerator&) = delete;

    ColorGenerator colors;
    PowerupSeeds powerups;
    PowerupSeeds patterns;
    // Ingredients that have left the board since it last settled, and are flying to their goal.
    int ingredientsGone = 0;

    // --- rules of the scene (see `BoardRules`)
    int levelStartPatternBreakProb = 50;
    float makeEasyPowupPreventProb = 50;
    bool makeHardExcludeTargetCol = true;

    // Decides which types of power-ups and patterns this refill may create on purpose.
    void BeginRefill();
    // Resets the counts per move.
    void OnMove();

    // Chooses what a piece without a `nextType` becomes. `exceptColor` is a colour to avoid, or -1. `onlyPlain` rules
    // out ingredients. `afterAutoMatch` draws the colour by weight, regardless of `genFrom`.
    GeneratedPiece GenColor(BoardData& board, Cell cell, int exceptColor = -1, bool onlyPlain = false,
                            bool afterAutoMatch = false);

private:
    GeneratedPiece Generate(BoardData& board, Cell cell, GenFrom source, int exceptColor, bool onlyPlain);
    GeneratedPiece TakeLevelItem(const BoardData& board, Cell cell, int exceptColor);
    int ChooseColor(BoardData& board, Cell cell, GenFrom source, int exceptColor);
    int PickEasyColor(const BoardData& board, Cell cell);
    int PickHardColor(const BoardData& board, Cell cell, int exceptColor);
    int PickPatternBreakingColor(const BoardData& board, Cell cell, int exceptColor);

    LevelConfig& level;
    engine::Random& random;
};

}  // namespace brisklane
