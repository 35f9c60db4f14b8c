/*
 * Lets a plane cross the board and turn random pieces into the power-ups of a running event.
 * `Announce` has to come first: it fetches the power-ups and changes the game status, which keeps
 * the player from moving. `corCreateNPCPlanePowerups` then waits for a settled board, lets
 * `DropAll` deliver the parcels one after another, and gives the game back to the player.
 */
#include "board/boosters/PlaneDrop.h"

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/effects/BlastEffects.h"
#include "board/hints/AI.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/panel/GoalIcon.h"
#include "engine/core/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "game/interfaces/LiveEvents.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// In seconds.
constexpr float delayNPCPlane = 0.15f;
constexpr float timeToReachDestination = 0.35f;
constexpr float trailCurvature = 6;
constexpr float planeCallTime = 0.55f;
constexpr float planeCrossingTime = 1.6f;
constexpr float firstDropDelay = 0.35f;
// How far beyond the sides of the board the plane starts and ends, in world units.
constexpr float planeMargin = 3;

bool PlaneDrop::Announce() {
    powerups = PowerRush::Get().PowerupsForLevel();
    if (!powerups.empty() && level.gameStatus() == GameState::Playing) {
        level.SetGameStatus(GameState::NPCPlaneAnim);
        return true;
    }
    // Without a plane the status stays as it is and nothing has to be waited for, so the search
    // for possible moves starts at once.
    level.ai->StartRoutine_CheckPossibleCombine();
    return false;
}

Routine PlaneDrop::corCreateNPCPlanePowerups() {
    while (LevelTutorial::Get().IsStepPending() || !level.activity->IsSettled()) co_await NextFrame();
    try {
        const Busy busy(*level.activity, Work::Move, "a plane drops power-ups");
        co_await DropAll();
    } catch (...) {
        LogCurrentException("dropping power-ups from the plane");
    }
    // This is also reached after a failed drop. Otherwise the level would stay in NPCPlaneAnim,
    // and the player could never move.
    level.SetGameStatus(GameState::Playing);
    // Check the goals, because the pieces destroyed at the start may already have reached them.
    level.CheckWinLoseIfSettled();
}

WeakRef<SceneObject> PlaneDrop::ShowPlane() {
    if (!level.IsRendered()) return nullptr;
    const Rect board = level.BoardRect();
    // The plane flies along the top edge from left to right. If the board reaches from x = 0 to 9,
    // it starts at -3 and ends at 12.
    const Vec2 from{board.position.x - planeMargin, board.Top()}, to{board.Right() + planeMargin, board.Top()};
    const WeakRef<SceneObject> plane = level.effects->PlayEffect("plane", from, planeCrossingTime);
    if (plane) Tween::MoveWorld(*plane, to, planeCrossingTime);
    return plane;
}

Routine PlaneDrop::DropAll() {
    co_await Seconds(delayNPCPlane);
    LevelCharacter::Get().SetState(CharacterState::Idle);  // because she ignores the plane while she is worried
    if (LevelCharacter::Get().SetState(CharacterState::ThunderRushAction) > 0) co_await Seconds(planeCallTime);

    const WeakRef<SceneObject> plane = ShowPlane();
    co_await Seconds(firstDropDelay);
    std::vector<WeakRef<Item>> pieces;
    // The board may have fewer suitable pieces than there are power-ups. The loop below follows
    // the pieces, so surplus power-ups are left out. The references are weak because pieces can
    // disappear during the waits.
    for (Item* piece : level.GetRandomItems(static_cast<int>(powerups.size()), true)) pieces.emplace_back(piece);
    for (std::size_t each = 0; each < pieces.size(); ++each) {
        Vec2 from;
        // Read the position again for each parcel, because the plane moves on. Drops start about
        // 0.35 seconds apart, so the fourth begins at about 1.4 seconds of the 1.6 that the
        // crossing takes.
        if (plane) from = plane->WorldPosition();
        co_await Drop(pieces[each], powerups[each], from);
    }
    LevelCharacter::Get().Interrupt(CharacterState::ThunderRushActionEnd);
}

Routine PlaneDrop::Drop(WeakRef<Item> piece, ItemsTypes powerup, Vec2 from) {
    SoundBase::PlayOneShot(&SoundBase::destroyPropeller);
    const Vec2 place = piece->Object().WorldPosition();
    if (const auto parcel = level.effects->PlayEffect("parcel", from, timeToReachDestination)) {
        parcel->NeedInChildren<SpriteRenderer>().sprite = GetTargetSprite(GetPowerupTarget(powerup));
        // Curve outwards, towards the side on which the piece is.
        Tween::FollowWorld(*parcel, Util::GetBezierPathOnesideCurve(from, place, trailCurvature, place.x > from.x),
                           timeToReachDestination, {.ease = Ease::InQuad});
    }
    // The parcel is only for show. The wait and the change below happen without it too, so an
    // unrendered board gets the same power-ups.
    co_await Seconds(timeToReachDestination);
    if (!piece) co_return;
    level.effects->ShowReplace(place);
    level.placedBoosts->TurnInto(*piece, powerup, false);
    // `SetBoost` isn't involved here, so the difficulty has to be told about the new power-up
    // directly.
    level.difficulty->UpdatePrelevelPowerupPLUODelta(powerup);
    level.ai->ClearBorder();
}

}  // namespace brisklane
