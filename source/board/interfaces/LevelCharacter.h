#pragma once

#include <boost/describe/enum.hpp>
#include <optional>

#include "engine/core/Geometry.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(CharacterState, Idle, ComboReaction, PowerupBlastReaction, PowerupCreatedReaction,
                        BoosterUsedReaction, MatchCascadeReaction, BonusReaction, LessMoveTimeReaction, WinReaction,
                        LoseReaction, ThunderRushAction, ThunderRushActionEnd, MeteorShowerAction,
                        MeteorShowerActionEnd, HandBoosterAction, HandBoosterActionEnd, ShovelBoosterAction,
                        ShovelBoosterActionEnd, ClearRowAction, ClearRowActionEnd, ClearColAction, ClearColActionEnd,
                        DervoOut, DervoIn)

// The gardener next to the board.
class LevelCharacter : public engine::ServiceInterface<LevelCharacter> {
public:
    // Returns the length of the reaction in seconds, or 0 if she ignores it.
    virtual float SetState(CharacterState /*state*/) { return 0; }
    // Like `SetState`, but ends the current reaction first.
    float Interrupt(CharacterState state) {
        SetState(CharacterState::Idle);
        return SetState(state);
    }
    // The position of her hand in the world, on the left or right side of the screen, or `nullopt` if she isn't
    // visible.
    virtual std::optional<engine::Vec2> Hand(bool /*right*/) { return std::nullopt; }
    virtual CharacterState State() { return CharacterState::Idle; }
    // Sets the state to which she returns after a reaction.
    virtual void SetPreviousState(CharacterState /*state*/) {}
};

}  // namespace brisklane
