/*
 * Holds what all large obstacles share, while subclasses decide what a hit breaks and how the
 * obstacle looks. `Create` marks the cells and picks the subclass. `TakeHits` merges a batch into
 * one hit, passes it to the subclass's `TakeHit`, and then either frees the remaining cells or
 * animates the image. Subclasses report broken layers through `Release`.
 */
#include "board/objects/LargeObstacle.h"

#include "board/FindPrefab.h"
#include "board/LevelManager.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/BoardCues.h"
#include "board/goals/Goals.h"
#include "board/objects/LayeredObstacle.h"
#include "board/objects/ShrinkingObstacle.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"

namespace brisklane {

constexpr float squeezed = 0.88f;
constexpr float squeezeTime = 0.18f;
constexpr float hitSwell = 1.12f;
constexpr float hitTime = 0.3f;
constexpr int fadingLift = 3;
constexpr float largeShards = 1.3f;

std::unique_ptr<LargeObstacle> LargeObstacle::Create(LevelManager& level, const LargeObstacleText& text) {
    const ObstaclePrefab& prefab = *FindPrefab(LargeObstaclePrefabs(), text.prefabIndx);
    std::vector<Square*> squares = level.SquaresOf(text.cells);
    for (Square* square : squares) square->SetType(GetObstacleSquareType(prefab.type));
    if (KindOf(prefab.type).isShrinking) return std::make_unique<ShrinkingObstacle>(level, prefab, std::move(squares));
    return std::make_unique<LayeredObstacle>(level, prefab, text, std::move(squares));
}

LargeObstacle::LargeObstacle(LevelManager& level, const ObstaclePrefab& prefab, std::vector<Square*> squares)
    : prefab(prefab), type(prefab.type), squares(std::move(squares)), level(level) {}

LargeObstacle::~LargeObstacle() = default;

bool LargeObstacle::Covers(const Square& square) const { return std::ranges::count(squares, &square) > 0; }

bool LargeObstacle::TakeHits(const CellHits& hits) {
    if (fullyCollected) return false;
    bool counts = false, byPowerup = false;
    std::vector<int> matchColors;
    for (const Square* square : squares) {
        const auto found = hits.find(square->cell);
        if (found == hits.end()) continue;
        const CellHit& hit = found->second;
        byPowerup |= hit.byPowerup;
        // A blast counts for every kind. A match counts for a colour kind only if a layer has its
        // colour, and for other kinds unless they need a blast. One cell that counts is enough for
        // the whole batch.
        counts |= hit.byPowerup || (KindOf(type).byColorOnly ? hit.matchClr >= 0 && HasLayerWithColor(hit.matchClr)
                                                             : !KindOf(type).byPowerupOnly);
        if (hit.matchClr >= 0) matchColors.push_back(hit.matchClr);
    }
    // Remember the size now, because `TakeHit` may remove cells from `squares`. A smaller number
    // afterwards means that cells have become free, even if layers are left.
    const std::size_t covered = squares.size();
    if (!counts || !TakeHit(byPowerup, matchColors)) return false;

    fullyCollected = LayersLeft() == 0;
    if (fullyCollected) {
        if (prefab.shelf) level.effects->ShowShards("wood", Middle(), -1, largeShards);
        for (Square* square : squares) Free(*square);
        if (image) image->Destroy();
    } else if (image) {
        // `TakeHit` may have replaced the image, so this animates the current one.
        image->SetScale(hitSwell);
        Tween::Scale(*image, {1, 1}, hitTime, {.ease = Ease::OutBack});
    }
    return fullyCollected || squares.size() < covered;
}

void LargeObstacle::ShowBlast() {
    if (!image) return;
    image->SetScale(squeezed);
    Tween::Scale(*image, {1, 1}, squeezeTime, {.ease = Ease::OutBack});
}

void LargeObstacle::Free(Square& square) {
    // Leaves a cell alone if it no longer has the obstacle's type, so that whatever has taken its
    // place survives.
    if (square.Type() == GetObstacleSquareType(type)) square.SetType(SquareTypes::EMPTY);
}

void LargeObstacle::Release(bool countsForGoal, const Sprite& sprite, int layer, Vec2 from, int color, float scale) {
    const TargetType goal = KindOf(type).goal;
    // Without an open goal nothing flies, but the layer still breaks visibly below.
    if (countsForGoal && level.goals->HasTarget(goal, true))
        level.goals->CollectCollectable(
            {.targetIndx = level.goals->GetTargetIndx(goal), .from = from, .sprite = sprite, .scale = scale});
    // Objects on a shelf are as small as pieces.
    level.cues->ShowLayerBreak(GetObstacleSquareType(type), layer, from, color, prefab.shelf ? 1 : largeShards);
}

// --- images

Vec2 LargeObstacle::Middle() const { return (squares.front()->Position() + squares.back()->Position()) / 2; }

void LargeObstacle::CreateImage() {
    image = &SceneObject::Create("LargeObstacle", level.GameField.Get());
    image->SetPosition((squares.front()->Object().Position() + squares.back()->Object().Position()) / 2);
    Draw(*image);
}

void LargeObstacle::Redraw(float fadeTime) {
    // Keep the old image, because `CreateImage` overwrites `image`. If there is none, nothing is
    // drawn and nothing needs replacing.
    const WeakRef<SceneObject> old = image;
    if (!old) return;
    CreateImage();
    if (fadeTime > 0) {
        // Lift every part of the old image above its counterpart in the new one, so that the new
        // one shows through as the old one fades.
        for (const auto& part : old->Children()) part->Need<SpriteRenderer>().order += fadingLift;
        Tween::Fade(*old, 0, fadeTime, {.end = [old] { old->Destroy(); }});
    } else {
        old->Destroy();
    }
}

}  // namespace brisklane
