#pragma once

#include <vector>

#include "board/interfaces/LevelCharacter.h"
#include "engine/motion/Skeleton.h"

namespace brisklane {

using namespace engine;

// The gardener who watches the board and takes part in what happens there. Each booster brings a guest of its own.
class InGameCharacterController : public Component, public LevelCharacter {
public:
    WeakRef<Skeleton> animator;
    // Her hands: they hold on to the board while she has nothing else to do.
    WeakRef<SceneObject> hands;
    // Where her hands are while she throws something: the left one on the screen, then the right one.
    std::vector<WeakRef<SceneObject>> raisedHands;
    WeakRef<SceneObject> hardPanel;
    WeakRef<SceneObject> veryHardPanel;
    WeakRef<SceneObject> leaguePanel;

    // Refused while another reaction plays, but for idling, worrying and the bonus; force one through Idle.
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

    CharacterState state = CharacterState::Idle;
    CharacterState previous = CharacterState::Idle;
    RoutineHandle idling;
};
BOOST_DESCRIBE_STRUCT(InGameCharacterController, (Component),
                      (animator, hands, raisedHands, hardPanel, veryHardPanel, leaguePanel))

}  // namespace brisklane
