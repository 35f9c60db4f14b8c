#include "level_screens/InGameCharacterController.h"

#include "board/LevelManager.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/sound/SoundBase.h"
#include "level_screens/tutorials/APFtueManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InGameCharacterController);

namespace {

struct Reaction {
    const char* animation;
    bool loops = false;
    // Goes on with this until the next state.
    const char* then = nullptr;
    SoundBase::Slot sound = nullptr;
    float soundAfter = 0;
    // In place of the animation while a lesson has called her away from the board.
    const char* duringLesson = nullptr;
};

// In the order of the states.
const Reaction reactions[] = {
    {"idle", true},
    {"big booster match"},
    {"booster used"},
    {"booster match"},
    {"paid booster used"},
    {"match cascade"},
    {"victory loop", true},
    {"worry loop", true},
    {"victory loop", true},
    {"loss loop", true},
    {"spray can in front", false, "spray can loop front"},
    {"spray can out front"},
    {"kestro in", false, "kestro loop", nullptr, 0, "kestro in 2"},
    {"kestro out"},
    {"talvo in", false, "talvo loop", &SoundBase::HandStartSFX, 0.5f, "talvo in 2"},
    {"talvo out"},
    {"zabel in", false, "zabel loop", &SoundBase::ShovelBoosterStartSFX, 1, "zabel in 2"},
    {"zabel out"},
    {"dervo catch in2", false, "dervo excited loop", &SoundBase::ClearRowStartSFX, 0.8f},
    {"dervo catch"},
    {"morvik in", false, "morvik loop", &SoundBase::ClearColStartSFX, 1, "morvik in 2"},
    {"morvik out"},
    {"Dervo out"},
    {"Dervo in"},
};

constexpr const char* idleVariants[] = {"idle", "idle blink", "thinking loop"};
constexpr float shortestIdle = 3;
constexpr float longestIdle = 5;

void Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

}  // namespace

void InGameCharacterController::Start() {
    CallLater(0, [this] { SetDefaultIdle(); });
}

void InGameCharacterController::SetDefaultIdle() {
    if (const LevelManager* level = LevelManager::Instance().Get()) {
        Show(leaguePanel, MetaIngameDataBridge.CurrentModeType == eGameMode::LEAGUE_PROGRESSION);
        Show(hardPanel, level->LC.levelDifficulty == LevelDifficulty::HARD);
        Show(veryHardPanel, level->LC.levelDifficulty == LevelDifficulty::VERYHARD);
    }
    SetState(CharacterState::Idle);
}

float InGameCharacterController::SetState(CharacterState wanted) {
    const bool alwaysTaken = wanted == CharacterState::Idle || wanted == CharacterState::BonusReaction ||
                             wanted == CharacterState::LessMoveTimeReaction;
    if (!alwaysTaken && state != CharacterState::Idle) return 0;
    // Some boards have no room for her. Nobody may wait for what she does there.
    if (wanted != CharacterState::Idle && !animator->IsActive()) return 0;
    idling.Stop();
    state = wanted;
    Show(hands, state == CharacterState::Idle);

    const Reaction& reaction = reactions[static_cast<std::size_t>(state)];
    const bool lesson = APFtueManager::Instance() && APFtueManager::Instance()->IsActive();
    const float length =
        animator->Play(lesson && reaction.duringLesson ? reaction.duringLesson : reaction.animation, reaction.loops);
    if (reaction.then) animator->Queue(reaction.then, true);
    if (reaction.sound) SoundBase::PlayOneShot(reaction.sound, 0, reaction.soundAfter);
    if (state == CharacterState::Idle) idling = StartRoutine(IdleCycle());
    return length;
}

std::optional<Vec2> InGameCharacterController::Hand(bool right) {
    if (raisedHands.size() < 2 || !raisedHands[right]->IsActive()) return std::nullopt;
    return raisedHands[right]->WorldPosition();
}

void InGameCharacterController::Update() {
    if (!animator->IsActive()) {
        if (state != CharacterState::Idle) SetState(CharacterState::Idle);
        return;
    }
    const bool staysAway = state == CharacterState::DervoOut;
    if (animator->IsComplete() && !staysAway && !reactions[static_cast<std::size_t>(state)].then) SetState(previous);
}

Routine InGameCharacterController::IdleCycle() {
    for (;;) {
        Random& random = Random::Effects();
        co_await Seconds(random.Range(shortestIdle, longestIdle));
        animator->Play(idleVariants[random.Range(0, static_cast<int>(std::size(idleVariants)))], true);
    }
}

}  // namespace brisklane
