/*
 * Adds up the time during which the player could move, and sets off a random small animation when
 * it reaches the pause. A frame in which the player can't move sets the time back to zero, so the
 * full pause has to pass again afterwards.
 */
#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"

namespace brisklane {

// Moves a random piece a little from time to time while the player is thinking.
class IdlePieces : public Component {
public:
    // Seconds between two movements.
    float pause = 0.8f;

    void Update() override;

private:
    float waited = 0;
};
BOOST_DESCRIBE_STRUCT(IdlePieces, (Component), (pause))

DESCRIBE_COMPONENT(IdlePieces);

constexpr const char* idleTriggers[] = {"stir", "hop", "nod"};

void IdlePieces::Update() {
    LevelManager* level = LevelManager::Instance().Get();
    if (!level || !level->IsRendered() || level->gameStatus() != GameState::Playing ||
        !level->activity->CanPlayerMove()) {
        waited = 0;
        return;
    }
    waited += Clock::FrameTime();
    if (waited < pause) return;
    waited = 0;
    Random& random = Random::Effects();
    const auto& squares = level->GetSquaresArray();
    // The pick is among the squares, not the pieces. If it has no plain piece with a look, nothing
    // moves this time, and the next try comes after another pause.
    const Item* item = PickAny(random, squares)->item.Get();
    if (item && item->look && item->currentType == ItemsTypes::NONE) item->look->Play(PickAny(random, idleTriggers));
}

}  // namespace brisklane
