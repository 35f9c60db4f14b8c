#pragma once

#include <optional>

#include "board/interfaces/LevelCharacter.h"
#include "board/pieces/Square.h"
#include "game/BoostType.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

class BoosterEffects;

struct Tool {
    BoostType kind;
    // The coroutine that carries out the tool. `nullptr` for the hand, because it works on the next swap (see `Drag`).
    Routine (BoosterEffects::*work)(Tool tool, WeakRef<Square> target);
    // The cells that the tool works on, in order.
    std::vector<Square*> (BoosterEffects::*reach)(const Tool& tool, const Square& target) const;
    // An effect template.
    const char* effect = "";
    // The gardener's animations before and after. Quick tools have none, and don't wait for her.
    std::optional<CharacterState> startAction = {};
    std::optional<CharacterState> endAction = {};
    // Plays when the tool starts. Tools without a sound here use that of the gardener's animation.
    SoundBase::Slot sound = nullptr;
    // The direction in which a tool moves to clear a row or column.
    Coord step{0, 0};
    // The tool can free an ingredient from its cage, but doesn't work on ingredients otherwise.
    bool sparesIngredients = false;
    // The tool only works on pieces with a colour, not on obstacles or pinwheels.
    bool needsColor = false;
    bool triggersReaction = true;
};

// Runs the tools that the player aims at the board, and then a cascade. `Drag` handles the hand, because it is a kind
// of swap.
class BoosterEffects {
public:
    explicit BoosterEffects(LevelManager& level) : level(level) {}

    // Uses a tool on a cell. The player can't move until the board has settled. The tool is used up as soon as its work
    // begins.
    void Start(BoostType kind, Square& target);
    static const Tool& ToolOf(BoostType kind);
    // Seconds to wait while the gardener brings a tool, however long her animation is.
    static constexpr float bringingTime = 0.3f;
    // True if the tool would change anything in the cells that it reaches.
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
    Routine Meteor(const char* effect, WeakRef<Square> target, bool fromRight);
    bool IsDecided() const;
    void Hit(Square& square, Square* centre);

    LevelManager& level;
    int flyingMeteors = 0;
};

}  // namespace brisklane
