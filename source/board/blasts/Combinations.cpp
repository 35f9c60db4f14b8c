/*
 * Carries out what happens when a power-up is tapped or swapped. `Run` lets `ChooseCombination`
 * pick the effect, puts the pair in the order that the effect expects, and calls one method for
 * it. Many of these first call `Join`, which marks both pieces as processed, shows the pair and
 * returns the cell of the dragged piece, and then send lines, waves or propellers out from that
 * cell. Two TNTs need a second step: `TNTAndTNT` keeps one of them in `secondPhase`, and
 * `DetonateTNTAndTNTPhase2` must be called later to fire it.
 */
#include "board/blasts/Combinations.h"

#include "board/Areas.h"
#include "board/LevelManager.h"
#include "board/blasts/BlastData.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/BoardCues.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/propellers/PropellerManager.h"

namespace brisklane {

constexpr int twoBombsRadius = 3;
constexpr int tntRadius = 3;
// The radius in cells of the disc that a TNT and a propeller clear.
constexpr float discRadius = 3.55f;

// Points for any pair of rockets, bombs and pinwheels, and for a propeller with a pinwheel. Other pairs score nothing
// themselves.
constexpr int scoreForPair = 100;

// `switched` is null if there is no second piece. A result of false means that nothing was fired.
bool Combinations::Run(Item& dragged, Item* switched) {
    const SwapEffect effect =
        ChooseCombination(dragged.currentType, switched ? std::optional(switched->currentType) : std::nullopt);
    if (effect.combination == SwapCombination::None) return false;
    // The methods for mixed pairs depend on this order. `TNTSwitch`, for example, only looks at
    // the type of `item2`, so `item1` has to be the TNT.
    const bool switchedFirst = effect.switchedFirst && switched;
    Item& item1 = switchedFirst ? *switched : dragged;
    Item* item2 = switchedFirst ? &dragged : switched;
    // This comes before the test for a second power-up, because a pinwheel also reacts to a plain
    // partner.
    if (effect.combination == SwapCombination::ChocoRainbow) return CheckChocoRainbow(item1, item2);
    if (!item2 || !IsTypePowerup(item2->currentType)) {
        FireAlone(item1);
        return true;
    }
    switch (effect.combination) {
        case SwapCombination::FirecrackerAndFirecracker:
            FirecrackerAndFirecracker(item1, *item2);
            break;
        case SwapCombination::FirecrackerSwitch:
            FirecrackerSwitch(item1, *item2);
            break;
        case SwapCombination::TNTSwitch:
            TNTSwitch(item1, *item2);
            break;
        case SwapCombination::TNTAndTNT:
            TNTAndTNT(item1, *item2);
            break;
        case SwapCombination::StrippedAndStripped:
            StrippedAndStripped(item1, *item2);
            break;
        case SwapCombination::ExplosiveAndExplosive:
            ExplosiveAndExplosive(item1, *item2);
            break;
        case SwapCombination::SwitchExplosive:
            ExplosiveAndStripped(item1, *item2);
            break;
        default:
            break;
    }
    return true;
}

void Combinations::FireAlone(Item& powerup) {
    if (powerup.currentType == ItemsTypes::TNT) return level.blasts->DestroyTNT(powerup);
    const bool rocket = IsTypeStrippedPowerup(powerup.currentType);
    level.hits->DestroyItem(powerup, {.showScore = !rocket, .byPowerup = rocket, .blastSq = powerup.square});
}

// The dragged piece may be gone or off the board by now. The fallback must have a cell itself,
// because `Join` uses `square` without a test.
Item& Combinations::Dragged(Item& otherwise) const {
    Item* dragged = level.turn.lastDraggedItem.Get();
    return dragged && dragged->square ? *dragged : otherwise;
}

// Callers join the pair before they start a blast, so both pieces are already marked when hits
// reach their own cells. With 0 points no number is shown.
Square& Combinations::Join(Item& item1, Item& item2, int points) {
    const Item& dragged = Dragged(item1);
    item1.powerupProcessed = item2.powerupProcessed = true;
    if (points > 0) level.score->PopupScore(points, dragged.Object().WorldPosition(), dragged.COLOR);
    ShowPair(item1, item2, *dragged.square);
    return *dragged.square;
}

void Combinations::ShowPair(const Item& item1, const Item& item2, const Square& centre) {
    level.cues->PlayPair(item1.currentType, item2.currentType, centre.Position());
}

// --- pinwheels

bool Combinations::CheckChocoRainbow(Item& item1, Item* item2) {
    if (item1.currentType != ItemsTypes::RAINBOW) return false;
    if (!item2 || item2->currentType == ItemsTypes::NONE) {
        level.hits->DestroyItem(item1,
                                {.showScore = false, .explEffect = true, .sendBlockHit = true, .partner = item2});
        return true;
    }
    // Pieces that are neither plain nor power-ups, such as ingredients, don't set off a pinwheel.
    if (!IsTypePowerup(item2->currentType)) return false;
    if (item2->currentType == ItemsTypes::RAINBOW)
        RainbowAndRainbow(item1, *item2);
    else
        RainbowAndPowerup(item1, *item2);
    return true;
}

// Hits all cells, in a wave that runs over the board. Ingredients survive.
void Combinations::RainbowAndRainbow(Item& item1, Item& item2) {
    constexpr eBlastType blastType = eBlastType::Rainbow_Rainbow;
    Square& centre = Join(item1, item2, scoreForPair);
    for (Item* item : level.GetItems()) level.blasts->PowerupReflection(*item, centre, blastType);
    for (Square* square : level.GetSquaresArray()) {
        if (square->IsEmptyHole()) continue;
        // With speed 9 and a wait of 0.1, a cell 4.5 units away is hit after 0.5 + 0.1 = 0.6
        // seconds, and the centre after 0.1.
        const float delay = BreakTime(blastType, Distance(square->Position(), centre.Position()));
        Item* item = square->item.Get();
        level.hits->DestroyItemOrBlock(
            item && item->currentType != ItemsTypes::INGREDIENT ? item : nullptr, *square,
            {.explEffect = true, .byPowerup = true, .blastSq = &centre, .blastType = blastType, .delay = delay});
    }
}

// Turns all pieces of the most common colour into the partner's type, and fires them together with the partner.
void Combinations::RainbowAndPowerup(Item& item1, Item& item2) {
    const Item& dragged = Dragged(item1);
    if (&dragged != &item1) {
        // Move the pinwheel to the cell to which the player dragged, because its effect starts there.
        Square& other = *item1.square;
        item2.square->SetItem(&item1);
        other.SetItem(&item2);
    }
    // Only hidden, not destroyed, because the pinwheel's hit still gets it as its partner.
    item2.SetVisible(false);
    ShowPair(item1, item2, *item1.square);
    const int points = item2.currentType == ItemsTypes::TNT ? 0 : scoreForPair;
    level.score->PopupScore(points, item1.Object().WorldPosition(), dragged.COLOR);
    level.hits->DestroyItem(item1, {.showScore = false, .explEffect = true, .partner = &item2});
}

// --- propellers

void Combinations::FirecrackerAndFirecracker(Item& item1, Item& item2) {
    Square& other = *item2.square;
    Square& centre = Join(item1, item2);
    level.blasts->BlastCross(centre, true);
    for (Square* source : {&centre, &other, static_cast<Square*>(nullptr)})
        level.propellers->CreatePropeller(source, centre.Position());
}

void Combinations::FirecrackerSwitch(Item& item1, Item& item2) {
    Square& centre = Join(item1, item2);
    level.blasts->BlastCross(centre, true);
    level.propellers->CreatePropeller(&centre, centre.Position(), 0, item2.currentType);
}

// --- TNT

void Combinations::TNTSwitch(Item& item1, Item& item2) {
    if (item2.currentType == ItemsTypes::EXPLOSIVE)
        TNTAndExplosive(item1, item2);
    else if (item2.currentType == ItemsTypes::PROPELLER)
        TNTAndPropeller(item1, item2);
    else
        TNTAndStripped(item1, item2);
}

void Combinations::TNTAndExplosive(Item& item1, Item& item2) {
    item2.powerupProcessed = true;
    ShowPair(item1, item2, *item1.square);
    DetonateTNTAndTNTPhase(item1);
    level.hits->DestroyItem(item1);
}

void Combinations::TNTAndPropeller(Item& item1, Item& item2) {
    const Square& centre = *item1.square;
    ShowPair(item1, item2, centre);
    item1.SetVisible(false);
    // Collect the pieces before hitting them, because one hit may destroy others or change what
    // lies on the cells. The weak references then drop pieces that are already gone.
    std::vector<WeakRef<Item>> reached;
    for (Square* square : level.GetSquaresArray()) {
        const float across = static_cast<float>(square->col - centre.col);
        const float along = static_cast<float>(square->row - centre.row);
        // With a radius of 3.55, a cell 3 across and 1 along is in reach at 3.16, while one 3
        // across and 2 along is out at 3.61.
        if (square->IsEmptyHole() || std::hypot(across, along) > discRadius) continue;
        square->Highlight(0);
        if (Item* victim = level.blasts->VictimOn(*square)) reached.emplace_back(victim);
    }
    for (const WeakRef<Item>& item : reached)
        if (item) level.hits->DestroyItem(*item);
    level.hits->DestroyItem(item1);
}

// Clears five lines in the rocket's direction, and one line across.
void Combinations::TNTAndStripped(Item& item1, Item& item2) {
    const bool horizontal = item2.currentType == ItemsTypes::HORIZONTAL_STRIPPED;
    Square& centre = Join(item1, item2);
    level.blasts->BlastLines(centre, !horizontal, 0, true);
    // A range of 2 means two more lines on each side, so 2 * 2 + 1 = 5. A horizontal rocket clears
    // five rows and one column.
    level.blasts->BlastLines(centre, horizontal, 2, true);
}

// Hits the pieces within `tntRadius` except `item`, so that the caller decides what becomes of it:
// `TNTAndTNT` keeps it for the second blast, the others destroy it.
void Combinations::DetonateTNTAndTNTPhase(Item& item) {
    for (Cell cell : GetItemsAround(level.Board(), item.square->cell, tntRadius))
        if (Item* victim = level.blasts->VictimOn(*level.GetSquare(cell)); victim && victim != &item)
            level.hits->DestroyItem(*victim);
}

bool Combinations::DetonateTNTAndTNTPhase2() {
    // Emptied before the blast, so that the second phase runs only once for each pair. The result
    // is false if no pair is waiting, or if the TNT has gone in the meantime.
    const WeakRef<Item> item = std::exchange(secondPhase, nullptr);
    if (!item) return false;
    // Forget the hits of the first blast. If there were no matches since, they would protect these cells from the
    // second blast, and the TNT would stay on the board.
    for (Square* square : level.GetSquaresArray()) square->ClearLastHitMoveID();
    DetonateTNTAndTNTPhase(*item);
    level.hits->DestroyItem(*item);
    return true;
}

void Combinations::TNTAndTNT(Item& item1, Item& item2) {
    item2.powerupProcessed = true;
    ShowPair(item1, item2, *item1.square);
    DetonateTNTAndTNTPhase(item1);
    // This TNT isn't destroyed yet. The second blast is centred on the cell where it lies at that
    // time, which needn't be this one.
    secondPhase = &item1;
}

// --- rockets and bombs

void Combinations::StrippedAndStripped(Item& item1, Item& item2) {
    // The directions of the two rockets don't matter: the result is always one row and one column.
    Square& centre = Join(item1, item2, scoreForPair);
    level.blasts->BlastLines(centre, true, 0, false);
    level.blasts->BlastLines(centre, false, 0, false);
}

void Combinations::ExplosiveAndStripped(Item& item1, Item& item2) {
    Square& centre = Join(item1, item2, scoreForPair);
    level.blasts->BlastLines(centre, true, 1, false);
    level.blasts->BlastLines(centre, false, 1, false);
}

void Combinations::ExplosiveAndExplosive(Item& item1, Item& item2) {
    constexpr eBlastType blastType = eBlastType::Explosive_Explosive;
    Square& centre = Join(item1, item2, scoreForPair);
    // The shaking has a radius of 4 cells, one more than the hits, so pieces just outside the
    // blast move but aren't hit by it.
    if (const BlastData* blast = GetBlastDataFromType(blastType))
        level.blasts->ReflectAround(centre, blast->radiusRange, blastType);
    for (Square* square : level.SquaresOf(GetSquaresAround(level.Board(), centre.cell, twoBombsRadius)))
        level.blasts->Hit(*square, centre, blastType);
}

}  // namespace brisklane
