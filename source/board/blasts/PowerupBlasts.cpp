#include "board/blasts/PowerupBlasts.h"

#include "board/Areas.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/blasts/Wobble.h"
#include "board/pieces/PieceLook.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

constexpr int bombRadius = 2;
constexpr int bombWobbleRadius = 3;
constexpr int propellerWobbleRadius = 2;
constexpr float propellerSoundTime = 1.6f;
constexpr float shakeDelay = 0.1f;

}  // namespace

bool PowerupBlasts::IsDestroyedByNearbyExplosion(const Item& item) const {
    if (item.currentType == ItemsTypes::RAINBOW) return BoardRules::Now().bExplosionDestroysRainbow;
    return item.currentType != ItemsTypes::INGREDIENT;
}

Item* PowerupBlasts::VictimOn(const Square& square) const {
    Item* item = square.item.Get();
    return item && IsDestroyedByNearbyExplosion(*item) ? item : nullptr;
}

void PowerupBlasts::Hit(Square& square, Square& centre, eBlastType blastType, bool sparesCentre) {
    if (square.IsEmptyHole()) return;
    const Ref<Item> item = square.item;
    if (Item* victim = VictimOn(square))
        victim->DestroyItem({.byPowerup = true, .blastSq = &centre, .blastType = blastType});
    else if (&square != &centre || !sparesCentre)
        square.DestroyBlock({.byPowerup = true, .blastSq = &centre, .blastType = blastType, .bSendItemHit = true});
    square.Highlight(item.Get(), false);
}

// --- rockets

std::vector<Square*> PowerupBlasts::DestroyHorizontal(Item& item, int plusNeighbourDepth, bool dryRun,
                                                      eBlastType blastType) {
    if (dryRun) return Lines(*item.square, true, plusNeighbourDepth);
    return BlastLines(*item.square, true, plusNeighbourDepth, blastType == eBlastType::none);
}

std::vector<Square*> PowerupBlasts::DestroyVertical(Item& item, int plusNeighbourDepth, bool dryRun,
                                                    eBlastType blastType) {
    if (dryRun) return Lines(*item.square, false, plusNeighbourDepth);
    return BlastLines(*item.square, false, plusNeighbourDepth, blastType == eBlastType::none);
}

// The middle line first, then those beside it in pairs.
std::vector<Square*> PowerupBlasts::Lines(const Square& centre, bool horizontal, int depth) {
    const BoardData& board = level.Board();
    std::vector<Square*> found;
    const auto add = [&](int line) {
        if (line < 0 || line >= (horizontal ? board.rows : board.cols)) return;
        const auto cells = horizontal ? GetRowSquares(board, line) : GetColumnSquares(board, line);
        std::ranges::copy(level.SquaresOf(cells), std::back_inserter(found));
    };
    const int middle = horizontal ? centre.row : centre.col;
    add(middle);
    for (int away = 1; away <= depth; ++away) {
        add(middle + away);
        add(middle - away);
    }
    return found;
}

std::vector<Square*> PowerupBlasts::BlastLines(Square& centre, bool horizontal, int depth, bool sparesCentre) {
    const eBlastType blastType = horizontal ? eBlastType::HDestroyer : eBlastType::VDestroyer;
    SoundBase::PlayOneShot(&SoundBase::strippedExplosion, 1);
    for (int away = -depth; away <= depth; ++away) {
        const float shift = LevelView::squareWidth * static_cast<float>(away);
        const Vec2 place = centre.Object().Position() + (horizontal ? Vec2{0, shift} : Vec2{shift, 0});
        level.effects->StrippedShow(level.GameField->ToWorld(place), horizontal);
    }
    for (const Square* square : Lines(centre, horizontal, depth + 1))
        if (Item* item = VictimOn(*square)) PowerupReflection(*item, &centre, blastType);
    const std::vector<Square*> area = Lines(centre, horizontal, depth);
    for (Square* square : area) Hit(*square, centre, blastType, sparesCentre);
    return area;
}

// --- bomb, TNT, propeller

void PowerupBlasts::BlastArea(Square& centre, bool sparesCentre) {
    SoundBase::PlayOneShot(&SoundBase::destroyExplosive, 1);
    ReflectAround(centre, bombWobbleRadius, eBlastType::Explosive);
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, bombRadius)))
        Hit(*square, centre, eBlastType::Explosive, sparesCentre);
    SoundBase::PlayOneShot(&SoundBase::explosion, 1);
}

void PowerupBlasts::DestroyExplosive(Item& item, eBlastType blastType) {
    BlastArea(*item.square, blastType == eBlastType::none);
    item.powerupProcessed = true;
    item.DestroyItem();
}

void PowerupBlasts::DestroyTNT(Item& item) {
    Square& centre = *item.square;
    SoundBase::PlayOneShot(&SoundBase::destroyTNT, 1);
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, bombRadius))) {
        if (square->IsEmptyHole()) continue;
        const Ref<Item> piece = square->item;
        if (Item* victim = VictimOn(*square))
            victim->DestroyItem({.byPowerup = true});
        else
            square->DestroyBlock(
                {.byPowerup = true, .blastSq = &centre, .blastType = eBlastType::TNT, .bSendItemHit = true});
        square->Highlight(piece.Get(), false);
    }
    SoundBase::PlayOneShot(&SoundBase::explosion, 1);
    item.powerupProcessed = true;
    item.DestroyItem();
}

void PowerupBlasts::BlastCross(Square& centre, bool sparesCentre) {
    SoundBase::PlayLoop(&SoundBase::destroyPropeller, propellerSoundTime);
    ReflectAround(centre, propellerWobbleRadius, eBlastType::Propeller);
    for (Square* square : level.SquaresOf(GetSquaresCross(level.Board(), centre.cell)))
        Hit(*square, centre, eBlastType::Propeller);
    Hit(centre, centre, eBlastType::Propeller, sparesCentre);
    SoundBase::PlayOneShot(&SoundBase::explosion, 1);
}

// --- what a blast does to those around it

void PowerupBlasts::ReflectAround(Square& centre, int radius, eBlastType blastType) {
    for (Item* item : level.ItemsOn(GetSquaresAround(level.Board(), centre.cell, radius)))
        PowerupReflection(*item, &centre, blastType);
}

void PowerupBlasts::PowerupReflection(Item& item, Square* blastSq, eBlastType blastType) {
    item.blastDelay = 0;
    const BlastData* blast = level.effects->GetBlastDataFromType(blastType);
    if (!blastSq || !blast || !item.square) return;
    const Vec2 way = item.square->Position() - blastSq->Position();
    const float distance = Length(way);
    item.destroyDelay = item.blastDelay = blast->speed > 0 ? distance / blast->speed : 0;
    const float strength = blast->intensity - distance * blast->intensityDecay;
    if (!item.look || distance == 0 || strength <= 0) return;

    item.blastDislodgePeriod = blast->dislodgePeriod;
    SceneObject& picture = item.look->Object();
    Wobble* wobble = picture.Get<Wobble>();
    if (!wobble) wobble = &picture.Add<Wobble>();
    wobble->Push(way * (strength / distance), item.blastDelay, *blast);
}

void PowerupBlasts::ClearBlastParams(Item& item) {
    item.blastDelay = item.blastDislodgePeriod = 0;
    if (Wobble* wobble = item.look ? item.look->Object().Get<Wobble>() : nullptr) wobble->End();
}

}  // namespace brisklane
