/*
 * Launches propellers, keeps weak references to those in flight and redirects them when their cell
 * stops counting. CreatePropeller takes a cell from PropellerTargets and leaves the flight to
 * Propeller, which reports back through OnPropellerDestroy just before its hit. SquareHitCallback
 * uses the same list of targets to send a propeller elsewhere.
 */
#include "board/propellers/PropellerManager.h"

#include "board/LevelManager.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/BoardCues.h"
#include "board/goals/Goals.h"
#include "board/propellers/Propeller.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

void PropellerManager::CreatePropeller(Square* source, Vec2 place, float delay, ItemsTypes carried) {
    Square* target = targets.Choose(carried);
    if (!target) return;
    // Choose targets again after a blast, because it changes so much.
    if (carried != ItemsTypes::PROPELLER) targets.Reset();
    SceneObject& object = SceneObject::Create("Propeller", level.GameField.Get());
    object.SetWorldPosition(place);
    Propeller& propeller = object.Add<Propeller>();
    activePropellers.emplace_back(&propeller);
    propeller.HitTarget(*target, source ? *source : *target, carried, delay);
}

void PropellerManager::Fire(Item& item, eBlastType blastType) {
    Square& centre = *item.square;
    item.powerupProcessed = true;
    // A pinwheel can start many propellers at once. These only fly, without hitting the cells around them.
    if (blastType == eBlastType::Rainbow) {
        SoundBase::PlayOneShot(&SoundBase::explosion, 1);
    } else {
        level.cues->Play(BoardCue::PropellerStarts, centre.Position());
        level.blasts->BlastCross(centre, blastType == eBlastType::none);
    }
    // Comes after the cross, so that the choice of a target sees the board as BlastCross leaves
    // it.
    CreatePropeller(&centre, centre.Position());
}

void PropellerManager::OnPropellerDestroy(const Propeller& propeller) {
    // Also drops references to propellers that no longer exist.
    std::erase_if(activePropellers, [&](const WeakRef<Propeller>& one) { return !one || one.Get() == &propeller; });
}

void PropellerManager::SquareHitCallback(Square& square) {
    if (level.goals->HasTarget(square)) return;
    targets.Remove(square.cell);
    const auto heading = std::ranges::find_if(
        activePropellers, [&](const WeakRef<Propeller>& one) { return one && one->TargetSq == &square; });
    if (heading == activePropellers.end()) return;
    Propeller& propeller = **heading;
    // Without another target, the propeller keeps its course and hits the old cell.
    if (Square* target = targets.Choose(propeller.ItemsType)) propeller.HitTarget(*target, propeller.ItemsType);
}

void PropellerManager::Reset() {
    // Only the references go; this doesn't destroy the propellers themselves.
    activePropellers.clear();
    targets.Reset();
}

}  // namespace brisklane
