#pragma once

#include <optional>

#include "board/interfaces/LevelCharacter.h"
#include "board/pieces/Square.h"
#include "game/BoostType.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

class BoosterEffects;

// What the player can aim at the board during a level.
struct Tool {
    BoostType kind;
    // What it does to the board. The hand has nothing here: it works on the next swap, which the drag carries out.
    Routine (BoosterEffects::*work)(Tool tool, WeakRef<Square> target);
    // The cells that it works on, in their order.
    std::vector<Square*> (BoosterEffects::*reach)(const Tool& tool, const Square& target) const;
    // The template of effects that is seen where it works.
    const char* picture = "";
    // What the gardener does before and after; the quick tools don't wait for anybody.
    std::optional<CharacterState> begins = {};
    std::optional<CharacterState> ends = {};
    // Heard when it begins to work. Tools without one are heard with the gardener who brings them.
    SoundBase::Slot sound = nullptr;
    // The way in which a tool that clears a line goes along it.
    Coord step{0, 0};
    // An ingredient can be taken out of its cage, and is not touched otherwise.
    bool sparesIngredients = false;
    // It only works on pieces that have a colour: not on an obstacle or a rainbow.
    bool needsColor = false;
    // Whether the gardener also cheers when it is used.
    bool isCheered = true;
};

// What the tools do to the board: the shovel digs up one cell, lines are cleared cell by cell, stars fall around a
// cell. Each ends with the cascade. The hand is a swap, which the drag carries out.
class BoosterEffects {
public:
    explicit BoosterEffects(LevelManager& level) : level(level) {}

    // Locks the input until the board has settled. The tool is spent once its work begins.
    void Start(BoostType kind, Square& target);
    static const Tool& ToolOf(BoostType kind);
    // Seconds in which the gardener brings a tool, if she has time and room, however long she is seen doing so.
    static constexpr float bringingTime = 0.3f;
    // Whether the tool would change anything within its reach.
    bool HasWork(const Tool& tool, const Square& target) const;

private:
    Routine Run(Tool tool, WeakRef<Square> target);
    Routine Use(Tool tool, WeakRef<Square> target);
    Routine Dig(Tool tool, WeakRef<Square> target);
    Routine Recolor(Tool tool, WeakRef<Square> target);
    Routine ClearLine(Tool tool, WeakRef<Square> target);
    std::vector<Square*> OneCell(const Tool& tool, const Square& target) const;
    std::vector<Square*> Around(const Tool& tool, const Square& target) const;
    std::vector<Square*> WholeLine(const Tool& tool, const Square& target) const;
    std::vector<Square*> MeteorArea(const Tool& tool, const Square& target) const;
    Routine MeteorShower(Tool tool, WeakRef<Square> target);
    Routine Meteor(const char* picture, WeakRef<Square> target, bool fromRight);
    // All goals are met, or the level has ended: no more stars need to fall.
    bool IsDecided() const;
    void Hit(Square& square, Square* centre);

    LevelManager& level;
    int flyingMeteors = 0;
};

}  // namespace brisklane
