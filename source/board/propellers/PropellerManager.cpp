#include "board/propellers/PropellerManager.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/propellers/Propeller.h"

namespace brisklane {

void PropellerManager::CreatePropeller(Square* source, Vec2 place, float delay, ItemsTypes carried) {
    Square* target = targets.Choose(carried);
    if (!target) return;
    // A blast changes so much that the next one looks anew.
    if (carried != ItemsTypes::PROPELLER) targets.Reset();
    SceneObject& object = SceneObject::Create("Propeller", level.GameField.Get());
    object.SetWorldPosition(place);
    Propeller& propeller = object.Add<Propeller>();
    activePropellers.emplace_back(&propeller);
    propeller.HitTarget(*target, source ? *source : *target, carried, delay);
}

bool PropellerManager::IsAnyPropellerActive() const {
    return std::ranges::any_of(activePropellers, [](const Ref<Propeller>& one) { return one.Get() != nullptr; });
}

void PropellerManager::OnPropellerDestroy(const Propeller& propeller) {
    std::erase_if(activePropellers, [&](const Ref<Propeller>& one) { return !one || one.Get() == &propeller; });
}

void PropellerManager::SquareHitCallback(Square& square) {
    if (level.goals->HasTarget(square)) return;
    targets.Remove(square.cell);
    const auto heading = std::ranges::find_if(
        activePropellers, [&](const Ref<Propeller>& one) { return one && one->TargetSq == &square; });
    if (heading == activePropellers.end()) return;
    Propeller& propeller = **heading;
    if (Square* target = targets.Choose(propeller.ItemsType)) propeller.HitTarget(*target, propeller.ItemsType);
}

void PropellerManager::Reset() {
    activePropellers.clear();
    targets.Reset();
}

}  // namespace brisklane
