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

// The gardener beside the board.
class LevelCharacter : public engine::ServiceInterface<LevelCharacter> {
public:
    // The length of the reaction in seconds; 0 when it is refused.
    virtual float SetState(CharacterState /*state*/) { return 0; }
    // The same, whatever reaction plays now.
    float Interrupt(CharacterState state) {
        SetState(CharacterState::Idle);
        return SetState(state);
    }
    // Where her hand is in the world, the one on this side of the screen; none when she can't be seen.
    virtual std::optional<engine::Vec2> Hand(bool /*right*/) { return std::nullopt; }
    virtual CharacterState State() { return CharacterState::Idle; }
    // The state to which she goes back after a reaction.
    virtual void SetPreviousState(CharacterState /*state*/) {}
};

}  // namespace brisklane
