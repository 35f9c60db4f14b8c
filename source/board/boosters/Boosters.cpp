#include "board/boosters/Boosters.h"

#include "board/LevelManager.h"
#include "board/neighbours/LevelTutorial.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"

namespace brisklane {

namespace {

// The hand works on the next swap instead.
bool ActsOnPress(BoostType kind) {
    switch (kind) {
        case BoostType::Shovel:
        case BoostType::Random_color:
        case BoostType::ClearRowLR:
        case BoostType::ClearRowRL:
        case BoostType::ClearColTB:
        case BoostType::ClearColBT:
        case BoostType::MeteorShower:
            return true;
        default:
            return false;
    }
}

}  // namespace

void Boosters::InitBoosts() {
    activatedBoost = BoostType::None;
    nBoostUsed.clear();
}

bool Boosters::TakesPress(Square& pressed, engine::Vec2 worldPoint) {
    if (!ActsOnPress(activatedBoost)) return false;
    Square* square = &pressed;
    // A thing that covers several cells is drawn over them as one.
    if (IsItemGenerator(square->Type())) square = &level.itemGenerators->GetSqHit(worldPoint, *square);
    if (IsLargeObstacle(square->Type())) square = &level.largeObstacles->GetSqHit(worldPoint, *square);
    if (CanActOn(*square) && LevelTutorial::Get().AllowsTap(*square)) ActivateBooster(*square);
    return true;
}

bool Boosters::CanActOn(const Square& square) const {
    if (!square.item) return activatedBoost != BoostType::Random_color && square.IsHaveDestroybleObstacle();
    // An ingredient can be dug out of its cage only.
    return activatedBoost != BoostType::Shovel || square.item->currentType != ItemsTypes::INGREDIENT ||
           square.Type() == SquareTypes::WIREBLOCK;
}

}  // namespace brisklane
