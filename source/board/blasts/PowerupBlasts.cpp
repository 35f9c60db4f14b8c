/*
 * Turns a fired power-up into hits on the cells that it covers. `Fire` chooses the shape from the
 * kind of power-up, and `FireCarried` does the same for one that a propeller has brought along.
 * Lines, areas and crosses play their cue, push the surrounding pieces through
 * `PowerupReflection`, and then pass each cell to `Hit`, which times the damage by the distance
 * from the centre. A TNT has its own path in `DestroyTNT`, because it destroys pieces without a
 * delay.
 */
#include "board/blasts/PowerupBlasts.h"

#include "board/Areas.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/BlastData.h"
#include "board/effects/BoardCues.h"
#include "board/hits/Hits.h"
#include "board/propellers/PropellerManager.h"

namespace brisklane {

// One cell more than `bombRadius`, so that pieces just outside the blast wobble too.
constexpr int bombWobbleRadius = 3;
constexpr int propellerWobbleRadius = 2;

bool PowerupBlasts::IsDestroyedByNearbyExplosion(const Item& item) const {
    // Whether a blast can destroy a pinwheel depends on the current board rules, whereas an
    // ingredient never counts as a victim.
    if (item.currentType == ItemsTypes::RAINBOW) return BoardRules::Now().bExplosionDestroysRainbow;
    return item.currentType != ItemsTypes::INGREDIENT;
}

Item* PowerupBlasts::VictimOn(const Square& square) const {
    Item* item = square.item.Get();
    return item && IsDestroyedByNearbyExplosion(*item) ? item : nullptr;
}

void PowerupBlasts::Hit(Square& square, Square& centre, eBlastType blastType, bool sparesCentre) {
    HitFrom(Distance(square.Position(), centre.Position()), square, centre, blastType, sparesCentre);
}

void PowerupBlasts::HitFrom(float distance, Square& square, Square& centre, eBlastType blastType, bool sparesCentre) {
    if (square.IsEmptyHole()) return;
    Item* victim = VictimOn(square);
    const float delay = BreakTime(blastType, distance);
    // The hit is left out in one case: at the centre itself, with `sparesCentre` set and no piece
    // there that can be destroyed. The cell is highlighted even then.
    if (victim || &square != &centre || !sparesCentre)
        level.hits->DestroyItemOrBlock(victim, square,
                                       {.byPowerup = true, .blastSq = &centre, .blastType = blastType, .delay = delay});
    // The highlight follows `TravelTime` and the damage `BreakTime`, so the two are timed
    // separately.
    square.Highlight(TravelTime(blastType, distance));
}

void PowerupBlasts::Fire(Item& item, eBlastType blastType) {
    const PowerupKind* kind = FindPowerup(item.currentType);
    // If no kind is found, `none` leads to `default`, and the piece does nothing.
    switch (kind ? kind->blast : eBlastType::none) {
        case eBlastType::VDestroyer:
            DestroyVertical(item, 0, false, blastType);
            break;
        case eBlastType::HDestroyer:
            DestroyHorizontal(item, 0, false, blastType);
            break;
        case eBlastType::Explosive:
            // `none` means that no other blast set off this power-up. Only then is its own cell
            // spared; a bomb set off by another blast also hits the cell beneath it if there is no
            // victim left in it. The rockets follow the same rule.
            BlastArea(*item.square, blastType == eBlastType::none);
            break;
        case eBlastType::TNT:
            DestroyTNT(item);
            break;
        case eBlastType::Propeller:
            level.propellers->Fire(item, blastType);
            break;
        default:
            break;
    }
}

void PowerupBlasts::FireCarried(Square& target, ItemsTypes carried) {
    if (IsTypeStrippedPowerup(carried)) {
        // The centre isn't spared here, so the target cell takes a hit even if it holds no piece
        // that can be destroyed.
        BlastLines(target, carried == ItemsTypes::HORIZONTAL_STRIPPED, 0, false);
        return;
    }
    // `BlastLines` shows its own rockets, but `BlastArea` only plays the cue of a bomb, so the
    // explosion of the carried piece is shown here. Whatever isn't a rocket gets the area of a
    // bomb, including a TNT.
    level.cues->ShowExplosion(carried, target.Position());
    BlastArea(target, false);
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

// Returns the middle line first, then its neighbours in pairs.
std::vector<Square*> PowerupBlasts::Lines(const Square& centre, bool horizontal, int depth) {
    const BoardData& board = level.Board();
    std::vector<Square*> found;
    const auto add = [&](int line) {
        // Lines beyond the edge are left out: a rocket in row 0 with a depth of 1 clears only rows
        // 0 and 1.
        if (line < 0 || line >= (horizontal ? board.rows : board.cols)) return;
        const auto cells = horizontal ? GetRowSquares(board, line) : GetColumnSquares(board, line);
        std::ranges::copy(level.SquaresOf(cells), std::back_inserter(found));
    };
    const int middle = horizontal ? centre.row : centre.col;
    add(middle);
    // From row 4 with a depth of 2, the order is 4, 5, 3, 6, 2.
    for (int away = 1; away <= depth; ++away) {
        add(middle + away);
        add(middle - away);
    }
    return found;
}

std::vector<Square*> PowerupBlasts::BlastLines(Square& centre, bool horizontal, int depth, bool sparesCentre) {
    const eBlastType blastType = horizontal ? eBlastType::HDestroyer : eBlastType::VDestroyer;
    level.cues->ShowRockets(centre, horizontal, depth);
    // The wobble reaches one line further on each side than the damage: with a depth of 0, one
    // line is cleared and up to three wobble. It comes before the hits, because
    // `PowerupReflection` ignores pieces that are no longer in a cell.
    for (const Square* square : Lines(centre, horizontal, depth + 1))
        if (Item* item = VictimOn(*square)) PowerupReflection(*item, centre, blastType);
    const std::vector<Square*> area = Lines(centre, horizontal, depth);
    for (Square* square : area) Hit(*square, centre, blastType, sparesCentre);
    return area;
}

// --- bomb, TNT, propeller

void PowerupBlasts::BlastArea(Square& centre, bool sparesCentre) {
    level.cues->Play(BoardCue::BombStrikes, centre.Position());
    ReflectAround(centre, bombWobbleRadius, eBlastType::Explosive);
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, bombRadius)))
        Hit(*square, centre, eBlastType::Explosive, sparesCentre);
}

// Unlike `BlastArea`, this pushes no pieces around, and it ends by destroying the TNT itself.
void PowerupBlasts::DestroyTNT(Item& item) {
    Square& centre = *item.square;
    level.cues->Play(BoardCue::TNTStrikes, centre.Position());
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, bombRadius))) {
        // `HitFrom` has the same check, but pieces destroyed directly below don't pass through it.
        if (square->IsEmptyHole()) continue;
        // Destroy pieces at once, but hit other cells only when the blast reaches them.
        if (Item* victim = VictimOn(*square)) {
            level.hits->DestroyItem(*victim, {.byPowerup = true});
            square->Highlight(0);
        } else {
            Hit(*square, centre, eBlastType::TNT);
        }
    }
    item.powerupProcessed = true;
    level.hits->DestroyItem(item);
}

void PowerupBlasts::BlastCross(Square& centre, bool sparesCentre) {
    level.cues->Play(BoardCue::PropellerStrikes, centre.Position());
    ReflectAround(centre, propellerWobbleRadius, eBlastType::Propeller);
    // `sparesCentre` only matters where the cell is also the centre, so the neighbours are hit
    // without it and the centre gets a call of its own.
    for (Square* square : level.SquaresOf(GetSquaresCross(level.Board(), centre.cell)))
        Hit(*square, centre, eBlastType::Propeller);
    Hit(centre, centre, eBlastType::Propeller, sparesCentre);
}

// --- wobbling pieces

void PowerupBlasts::ReflectAround(const Square& centre, int radius, eBlastType blastType) {
    for (Item* item : level.ItemsOn(GetSquaresAround(level.Board(), centre.cell, radius)))
        PowerupReflection(*item, centre, blastType);
}

void PowerupBlasts::PowerupReflection(Item& item, const Square& centre, eBlastType blastType) {
    const BlastData* blast = GetBlastDataFromType(blastType);
    if (!blast || !item.square) return;
    const Vec2 direction = item.square->Position() - centre.Position();
    const float distance = Length(direction);
    // The push weakens evenly with distance. With an intensity of 1 and a decay of 0.25, it is 0.5
    // at a distance of 2 and ends at 4.
    const float strength = blast->intensity - distance * blast->intensityDecay;
    // The piece at the centre has no direction to be pushed in, and its distance of 0 would be a
    // division by zero. Dividing by the distance gives the push a length of exactly `strength`: a
    // direction of {0, 2} with a strength of 0.5 becomes {0, 0.5}.
    if (distance > 0 && strength > 0)
        level.cues->Push(item, direction * (strength / distance), TravelTime(blastType, distance), *blast);
}

}  // namespace brisklane
