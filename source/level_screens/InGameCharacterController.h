#pragma once

#include <vector>

#include "board/interfaces/LevelCharacter.h"
#include "engine/motion/Skeleton.h"

namespace brisklane {

using namespace engine;

// The gardener, who watches the board and reacts to what happens there. Each tool has a guest character of its own.
class InGameCharacterController : public Component, public LevelCharacter {
public:
    WeakRef<Skeleton> animator;
    // The gardener's hands. They hold on to the board while she is idle.
    WeakRef<SceneObject> hands;
    // Where the gardener's hands are while she throws something: first the left one on the screen, then the right one.
    std::vector<WeakRef<SceneObject>> raisedHands;
    WeakRef<SceneObject> hardPanel;
    WeakRef<SceneObject> veryHardPanel;
    WeakRef<SceneObject> leaguePanel;

    // Starts a reaction, and returns its length in seconds. While another reaction plays, returns 0 and does nothing,
    // unless the new state is idling, worrying or the bonus. To interrupt a reaction, set `Idle` first.
    float SetState(CharacterState wanted) override;
    std::optional<Vec2> Hand(bool right) override;
    CharacterState State() override { return state; }
    void SetPreviousState(CharacterState fallback) override { previous = fallback; }
    void SetDefaultIdle();

    void Wake() override { Register(); }
    void Start() override;
    void Update() override;

private:
    Routine IdleCycle();
    void MakeRoomForOffer();

    CharacterState state = CharacterState::Idle;
    CharacterState previous = CharacterState::Idle;
    RoutineHandle idling;
    bool isOverOffer = false;
};
BOOST_DESCRIBE_STRUCT(InGameCharacterController, (Component),
                      (animator, hands, raisedHands, hardPanel, veryHardPanel, leaguePanel))

}  // namespace brisklane
