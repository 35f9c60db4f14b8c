#include "board/pieces/IdlePieces.h"

#include "board/BoardLedger.h"
#include "board/LevelManager.h"
#include "board/pieces/PieceLook.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(IdlePieces);

namespace {

constexpr const char* stirs[] = {"stir", "hop", "nod"};

}  // namespace

void IdlePieces::Update() {
    LevelManager* level = LevelManager::Instance().Get();
    if (!level || !level->IsSeen() || level->gameStatus() != GameState::Playing || !level->ledger->MayMove()) {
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
