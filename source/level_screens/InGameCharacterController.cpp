/*
 * Plays the gardener's animations as a small state machine driven by the table of reactions.
 * SetState picks the row of the wanted state, starts its animation and sound, and runs the idle
 * cycle only while the state is Idle. Update checks every frame whether a reaction has finished
 * and then falls back to the state in `previous`. It also sends her away while an offer to
 * continue is open. Reactions with a follow-up loop don't end by themselves: they last until
 * another state is set.
 */
#include "level_screens/InGameCharacterController.h"

#include "board/LevelManager.h"
#include "board/interfaces/LevelScreens.h"
#include "board/level_flow/Continues.h"
#include "engine/core/EnumTable.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/sound/SoundBase.h"
#include "level_screens/tutorials/APFtueManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InGameCharacterController);

namespace {

// With neither `loops` nor `then`, the animation plays once and Update ends the state when it is
// complete. `soundAfter` is handed on as the delay of `sound`, and matters only if there is one.
struct Reaction {
    CharacterState type;
    const char* animation;
    bool loops = false;
    // Follows the first animation, and loops until the next state.
    const char* then = nullptr;
    SoundBase::Slot sound = nullptr;
    float soundAfter = 0;
    // Replaces `animation` while a tutorial has called the gardener away from the board.
    const char* duringTutorial = nullptr;
};

using enum CharacterState;
// Sorted by state, because states are used as indices.
constexpr Reaction reactions[] = {
    {Idle, "idle", true},
    {ComboReaction, "big booster match"},
    {PowerupBlastReaction, "booster used"},
    {PowerupCreatedReaction, "booster match"},
    {BoosterUsedReaction, "paid booster used"},
    {MatchCascadeReaction, "match cascade"},
    {BonusReaction, "victory loop", true},
    {LessMoveTimeReaction, "worry loop", true},
    {WinReaction, "victory loop", true},
    {LoseReaction, "loss loop", true},
    {ThunderRushAction, "spray can in front", false, "spray can loop front"},
    {ThunderRushActionEnd, "spray can out front"},
    {MeteorShowerAction, "kestro in", false, "kestro loop", nullptr, 0, "kestro in 2"},
    {MeteorShowerActionEnd, "kestro out"},
    {HandBoosterAction, "talvo in", false, "talvo loop", &SoundBase::HandStartSFX, 0.1f, "talvo in 2"},
    {HandBoosterActionEnd, "talvo out"},
    {ShovelBoosterAction, "zabel in", false, "zabel loop", &SoundBase::ShovelBoosterStartSFX, 0.4f, "zabel in 2"},
    {ShovelBoosterActionEnd, "zabel out"},
    {ClearRowAction, "dervo catch in2", false, "dervo excited loop", &SoundBase::ClearRowStartSFX, 0.2f},
    {ClearRowActionEnd, "dervo catch"},
    {ClearColAction, "morvik in", false, "morvik loop", &SoundBase::ClearColStartSFX, 0.4f, "morvik in 2"},
    {ClearColActionEnd, "morvik out"},
    {DervoOut, "Dervo out"},
    {DervoIn, "Dervo in"},
};
// SetState and Update use the number of a state as an index without checking its range, so a new
// state needs its row at the matching position.
static_assert(HasRowForEach<CharacterState>(reactions));

constexpr const char* idleVariants[] = {"idle", "idle blink", "thinking loop"};
constexpr float minIdleSeconds = 3;
constexpr float maxIdleSeconds = 5;

// Skips references that are not set, so a scene may leave out the panels or the hands.
void Show(const WeakRef<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

}  // namespace

void InGameCharacterController::Start() {
    CallLater(0, [this] { SetDefaultIdle(); });
}

void InGameCharacterController::SetDefaultIdle() {
    if (const LevelManager* level = LevelManager::Instance().Get()) {
        Show(leaguePanel, MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION);
        Show(hardPanel, level->LC.levelDifficulty == LevelDifficulty::HARD);
        Show(veryHardPanel, level->LC.levelDifficulty == LevelDifficulty::VERYHARD);
    }
    SetState(CharacterState::Idle);
}

float InGameCharacterController::SetState(CharacterState wanted) {
    const bool alwaysAllowed = wanted == CharacterState::Idle || wanted == CharacterState::BonusReaction ||
                               wanted == CharacterState::LessMoveTimeReaction;
    // For example, ClearRowActionEnd is refused while ClearRowAction is still the state, so the
    // caller has to set Idle in between.
    if (!alwaysAllowed && state != CharacterState::Idle) return 0;
    // Some boards have no room for the gardener. Return 0, so that callers don't wait for her there.
    if (wanted != CharacterState::Idle && !animator->IsActive()) return 0;
    // Stop the idle cycle before the new animation starts, or its next turn would replace the
    // reaction with an idle variant.
    idling.Stop();
    state = wanted;
    Show(hands, state == CharacterState::Idle);

    const Reaction& reaction = reactions[static_cast<std::size_t>(state)];
    const bool isTutorial = APFtueManager::Instance() && APFtueManager::Instance()->IsActive();
    // The returned length covers only this first animation, not the loop that may be queued behind
    // it.
    const float length = animator->Play(
        isTutorial && reaction.duringTutorial ? reaction.duringTutorial : reaction.animation, reaction.loops);
    if (reaction.then) animator->Queue(reaction.then, true);
    if (reaction.sound) SoundBase::PlayOneShot(reaction.sound, 0, reaction.soundAfter);
    if (state == CharacterState::Idle) idling = StartRoutine(IdleCycle());
    return length;
}

std::optional<Vec2> InGameCharacterController::Hand(bool right) {
    // `right` serves as the index: false is 0, the left hand, and true is 1, the right one.
    // Without both entries, or while the wanted hand is hidden, there is no position to give.
    if (raisedHands.size() < 2 || !raisedHands[right]->IsActive()) return std::nullopt;
    return raisedHands[right]->WorldPosition();
}

// While the player is offered to continue, she looks over that popup. She must not be seen twice in a wide window.
void InGameCharacterController::MakeRoomForOffer() {
    const LevelManager* level = LevelManager::Instance().Get();
    const bool isOffered = level && level->continues->isAwaited && LevelScreens::Get().IsPopupOpenedOrOpening();
    // The exchange stores the new value and returns the old one, so the interruption happens once
    // when the offer appears and once when it goes, not in every frame.
    if (std::exchange(isOverOffer, isOffered) != isOffered)
        Interrupt(isOffered ? CharacterState::DervoOut : CharacterState::LoseReaction);
}

void InGameCharacterController::Update() {
    MakeRoomForOffer();
    if (!animator->IsActive()) {
        // A hidden animator can't finish a reaction, so drop it here. The check keeps SetState
        // from restarting the idle cycle in every frame.
        if (state != CharacterState::Idle) SetState(CharacterState::Idle);
        return;
    }
    // DervoOut has no follow-up loop, so without this exception she would come back as soon as its
    // animation is complete, while the offer is still open.
    const bool staysAway = state == CharacterState::DervoOut;
    if (animator->IsComplete() && !staysAway && !reactions[static_cast<std::size_t>(state)].then) SetState(previous);
}

Routine InGameCharacterController::IdleCycle() {
    for (;;) {
        Random& random = Random::Effects();
        // Each variant loops for 3 to 5 seconds before the next pick, which may be the same one
        // again. The cycle has no end of its own; SetState stops it through `idling`.
        co_await Seconds(random.Range(minIdleSeconds, maxIdleSeconds));
        animator->Play(PickAny(random, idleVariants), true);
    }
}

}  // namespace brisklane
