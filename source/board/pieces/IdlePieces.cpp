#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"

namespace brisklane {

// While the player thinks, a piece stirs now and then.
class IdlePieces : public Component {
public:
    // Seconds from one to the next.
    float pause = 0.8f;

    void Update() override;

private:
    float waited = 0;
};
BOOST_DESCRIBE_STRUCT(IdlePieces, (Component), (pause))

DESCRIBE_COMPONENT(IdlePieces);

constexpr const char* stirs[] = {"stir", "hop", "nod"};

void IdlePieces::Update() {
    LevelManager* level = LevelManager::Instance().Get();
    if (!level || !level->IsRendered() || level->gameStatus() != GameState::Playing || !level->activity->MayMove()) {
        waited = 0;
        return;
    }
    waited += Clock::FrameTime();
    if (waited < pause) return;
    waited = 0;
    Random& random = Random::Effects();
    const auto& squares = level->GetSquaresArray();
    const Item* item = PickAny(random, squares)->item.Get();
    if (item && item->look && item->currentType == ItemsTypes::NONE) item->look->Play(PickAny(random, stirs));
}

}  // namespace brisklane
