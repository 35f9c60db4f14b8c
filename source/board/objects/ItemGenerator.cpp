/*
 * Runs one generator until it leaves the board or goes idle. A batch of hits moves `currStage` on,
 * and the items whose release stages were passed fly to their goal, fall away or replace a piece
 * on the board. `state` lets one batch through at a time, and hits and automatic changes need
 * `StandBy`. Changed goals or an exhausted capacity mark items as reached; once all are, a
 * destructible generator waits for its items on the way and then frees its cells. The rules also
 * run without an image.
 */
#include "board/objects/ItemGenerator.h"

#include <numeric>

#include "board/Areas.h"
#include "board/BoardActivity.h"
#include "board/FindPrefab.h"
#include "board/LevelManager.h"
#include "board/effects/BoardCues.h"
#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/panel/Flying.h"
#include "board/pieces/AddSprite.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"
#include "engine/core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// In seconds.
constexpr float beforeDispense = 0.2f;
constexpr float afterDispense = 0.2f;
constexpr float placingFlight = 0.5f;
constexpr float destructTime = 0.5f;
constexpr float restartTime = 2;

constexpr Vec2 squeezed{1.14f, 0.86f};
constexpr Vec2 itemPlace{0, -0.5f};
constexpr float itemScale = 0.55f;
constexpr float betweenItems = 0.72f;
constexpr Color restingTint{0.62f, 0.66f, 0.74f, 1};

ItemGenerator::ItemGenerator(LevelManager& level, const ItemGeneratorText& text)
    : prefab(*FindPrefab(ItemGeneratorPrefabs(), text.prefabIndx)),
      squares(level.SquaresOf(text.cells)),
      level(level),
      itemsGenerated(prefab.itemsGenerated) {
    for (Square* square : squares) square->SetType(prefab.type);
    // The level's text counts backwards from the last stage.
    currStage = prefab.stages - 1 - std::clamp(text.startAtStage, 0, prefab.stages - 1);
    // `itemsLeft` stays at -1 if there is no limit. `Dispense` lowers only positive values and the
    // release loop stops only at 0, so -1 never runs out.
    if (prefab.Capacity > 0) itemsLeft = prefab.Capacity;
}

const GeneratedItem* ItemGenerator::FindPendingItem(TargetType type) const {
    const auto found = std::ranges::find_if(
        itemsGenerated, [type](const GeneratedItem& item) { return item.targetType == type && !item.bTargetReached; });
    return found == itemsGenerated.end() ? nullptr : &*found;
}

// --- hits

Routine ItemGenerator::ProcessSquaresHit(CellHits hits) {
    const Busy busy(*level.activity, Work::Hits, "a generator reacts to a hit");
    bool counts = false, byPowerup = false;
    for (const Square* square : squares) {
        const auto found = hits.find(square->cell);
        if (found == hits.end()) continue;
        byPowerup |= found->second.byPowerup;
        counts |= found->second.byPowerup || !prefab.hitByPowerupOnly;
    }
    if (!counts) co_return;
    while (state == State::ProcessingHit) co_await NextFrame();
    // Read the stage only after the wait, because an earlier batch may have changed it.
    // `ProcessHits` checks the state again, since that batch may also have finished the generator
    // off.
    const int hitStage = currStage;
    if (!ProcessHits(byPowerup)) co_return;

    state = State::ProcessingHit;
    // Release the items of all stages that the hit has passed.
    const int firstItem = std::max(hitStage - prefab.FirstReleaseStage(), 0);
    // With 3 stages and one item, the first release stage is 2. A hit at stage 2 gives the range
    // from 0 up to 1, so item 0 leaves. A hit at stage 0 gives an empty range. A blast that jumps
    // from stage 0 to 3 releases item 0 too.
    const int endItem = std::max(currStage - prefab.FirstReleaseStage(), 0);
    Squeeze();
    SoundBase::PlaySquareDestroySnd(prefab.type, endItem > firstItem ? 0 : 1);
    co_await Seconds(beforeDispense);
    bool wasted = false;
    for (int item = firstItem; item < endItem && itemsLeft != 0; ++item) wasted |= !Dispense(item);
    co_await Seconds(afterDispense);
    // A goal may have been completed during the waits, and `UpdateTargetReachedFlags` may have set
    // `Destroying`. Going back to `StandBy` here would undo that.
    if (state != State::ProcessingHit) co_return;
    state = State::StandBy;
    // The value `stages` lasts only for the release. With 2 stages, a hit at stage 1 gives 2,
    // which then becomes 0, or 1 if the generator stays in its last stage.
    if (currStage == prefab.stages) currStage = prefab.staysInLastStage ? prefab.stages - 1 : 0;
    ShowStage(wasted ? restartTime : 0);
    // This has to follow the return to `StandBy`, because it may set `Destroying`.
    if (itemsLeft == 0) UpdateTargetReachedFlags();
}

// Takes the generator to its next stage. Returns false if the hit has no effect.
bool ItemGenerator::ProcessHits(bool byPowerup) {
    if (!CanBeHit()) return false;
    // Only hits that take effect are remembered, so a hit on a closed generator doesn't stop its
    // automatic change after the move.
    lastProcessedPlayerOp = level.turn.playerOpID;
    currStage = byPowerup && prefab.bDispenseOnPwup ? prefab.stages : currStage + 1;
    return true;
}

void ItemGenerator::DoAutoTransition() {
    if (state != State::StandBy || AllTargetsReached()) return;
    if (prefab.autoTransiOnlyIfNotHit && lastProcessedPlayerOp == level.turn.playerOpID) return;
    // One lookup makes one change: with {0, 1} and {1, 0}, stage 0 becomes 1 and doesn't go back
    // at once.
    const auto pending = std::ranges::find(prefab.autoTransitions, currStage, &AutoTransitionData::fromStage);
    if (pending == prefab.autoTransitions.end()) return;
    currStage = pending->toStage;
    ShowStage();
    Squeeze();
}

// --- releasing items

bool ItemGenerator::Dispense(int item) {
    const GeneratedItem& given = itemsGenerated[item];
    const Vec2 from = WorldPositionOf(item);
    if (itemsLeft > 0) --itemsLeft;
    if (image) image->Child(1 + item).SetScale(0);
    if (given.itemType != ItemsTypes::DIRECT_COLLECT) {
        level.StartOnBoard(PlaceOnBoard(item));
        return true;
    }
    if (!level.goals->HasTarget(given.targetType, true)) {
        DropAway(item);
        return false;
    }
    level.goals->CollectCollectable({.targetIndx = level.goals->GetTargetIndx(given.targetType),
                                     .from = from,
                                     .sprite = given.sprite,
                                     .scale = itemScale});
    return true;
}

void ItemGenerator::DropAway(int item) {
    if (!image) return;
    SceneObject& falling = AddSprite(*level.GameField, itemsGenerated[item].sprite, orderFlying,
                                     image->Position() + PositionOf(item), itemScale);
    level.ShowOnBoard(SquareLook::Tumble(&falling));
}

Routine ItemGenerator::PlaceOnBoard(int index) {
    const GeneratedItem item = itemsGenerated[index];
    const Vec2 from = WorldPositionOf(index);
    std::optional<Busy> busy(std::in_place, *level.activity, Work::Generator,
                             "a generator puts something on the board");
    // Holds back `Destruct`, so that the generator doesn't leave the board while this routine
    // still runs.
    ++itemsOnTheWay;
    // Until the item flies, it stays in front of the next one, which begins to grow.
    WeakRef<SceneObject> waiting;
    if (image) waiting = &AddSprite(*image, item.sprite, orderObstacle + 2, PositionOf(index), itemScale);
    WeakRef<Item> replaced;
    // Wait until falls and destruction are over, choose a piece and fly to it. Start over if,
    // during the flight, the piece has vanished, begun to break or stopped being a plain one, for
    // example because another item took it.
    do {
        do co_await NextFrame();
        while (level.activity->Has(Work::Fall) || level.activity->Has(Work::Destruction));
        replaced = ChooseItemToReplace();
        if (waiting) waiting->Destroy();
        if (!replaced) break;
        if (level.IsRendered()) {
            const float zoom = level.GameField->Scale().x;
            const Vec2 to = replaced->square->Position();
            const Vec2 cell = Vec2{LevelView::squareWidth, LevelView::squareHeight} * zoom;
            Throw({.sprite = item.sprite, .from = from, .scale = itemScale * zoom, .to = {to - cell / 2, cell}},
                  placingFlight);
        }
        co_await Seconds(placingFlight);
    } while (!replaced || replaced->destroying || replaced->currentType != ItemsTypes::NONE);

    if (replaced) {
        replaced->nextType = item.itemType;
        replaced->nextPiece = {item.ingredientVariant, item.itemSpecialPrefabIndx, item.itemLayer};
        replaced->square->ClearLastHitMoveID();
        level.hits->DestroyItem(*replaced, {.showScore = false, .blastType = eBlastType::Replace, .matchClr = -1});
    } else if (const int goal = level.goals->GetTargetIndx(item.targetType); goal >= 0) {
        // The board has no room for the item, so count it for its goal at once.
        level.goals->CollectCollectable({.targetIndx = goal, .from = from, .sprite = item.sprite});
    }
    --itemsOnTheWay;
    busy.reset();
    // Start a cascade: it collects the item if its new cell is a collector, and ends the level if no move is left.
    level.OnCellsFreed();
}

// Returns the plain piece that an item replaces. Prefers the upper half of the board, so that the item still has to
// fall.
Item* ItemGenerator::ChooseItemToReplace() const {
    const BoardData& board = level.Board();
    std::vector<int> rows(board.rows);
    std::iota(rows.begin(), rows.end(), 0);
    // Shuffle only the upper half. With 8 rows, rows 0 to 3 are mixed and rows 4 to 7 keep their
    // order, so these are searched from the top down, and only if the upper ones have no plain
    // piece.
    for (int row = board.rows / 2 - 1; row > 0; --row) std::swap(rows[row], rows[Random::Rules().Range(0, row + 1)]);
    for (const int row : rows) {
        const std::vector<Cell> plain = GetItemsAtRow(board, row);
        if (!plain.empty()) return level.GetItem(PickAny(Random::Rules(), plain));
    }
    return nullptr;
}

// --- leaving the board

void ItemGenerator::UpdateTargetReachedFlags() {
    if (IsFullyCollected()) return;
    const bool before = AllTargetsReached();
    for (GeneratedItem& item : itemsGenerated) {
        const int goal = level.goals->GetTargetIndx(item.targetType);
        // An item without a goal in this level needs 0 more, so the first call already marks it as
        // reached.
        const int left = goal < 0 ? 0 : level.goals->GetTargets()[goal].left;
        item.bTargetReached |= itemsLeft == 0 || left <= 0;
    }
    if (!AllTargetsReached()) return;
    if (prefab.destructible) {
        // Set this before the routine runs: from now on the manager finds no generator on these
        // cells, and a hit in progress won't return it to `StandBy`.
        state = State::Destroying;
        level.StartOnBoard(Destruct());
    } else if (!before && image) {
        Tween::Tint(*image, restingTint, destructTime);
    }
}

Routine ItemGenerator::Destruct() {
    std::optional<Busy> busy(std::in_place, *level.activity, Work::Generator, "a generator leaves the board");
    while (itemsOnTheWay > 0) co_await NextFrame();
    co_await Seconds(destructTime);
    level.cues->ShowLayerBreak(prefab.type, 0, Middle());
    if (image) image->Destroy();
    for (Square* square : squares) square->SetType(SquareTypes::EMPTY);
    state = State::Destroyed;
    busy.reset();
    level.OnCellsFreed();
}

// --- images

Vec2 ItemGenerator::Middle() const { return (squares.front()->Position() + squares.back()->Position()) / 2; }

Vec2 ItemGenerator::PositionOf(int item) const {
    // Centres the row: 3 items get -1, 0 and 1, so x is -0.72, 0 and 0.72. A single item gets 0.
    const float fromMiddle = static_cast<float>(item) - static_cast<float>(itemsGenerated.size() - 1) / 2;
    return itemPlace + Vec2{fromMiddle * betweenItems, 0};
}

Vec2 ItemGenerator::WorldPositionOf(int item) const { return Middle() + PositionOf(item) * level.GameField->Scale().x; }

void ItemGenerator::CreateImage() {
    image = &SceneObject::Create("ItemGenerator", level.GameField.Get());
    image->SetPosition((squares.front()->Object().Position() + squares.back()->Object().Position()) / 2);
    // The order matters, because other methods find the sprites by number: child 0 is the
    // generator, the items follow from child 1, and the optional sign comes last. Items start at
    // size 0, and `ShowStage` lets them grow.
    AddSprite(*image, prefab.sprite, orderObstacle);
    for (int item = 0; item < std::ssize(itemsGenerated); ++item)
        AddSprite(*image, itemsGenerated[item].sprite, orderObstacle + 1, PositionOf(item), 0);
    if (prefab.hitByPowerupOnly) AddSprite(*image, "board/power_only", orderObstacle + 2, {0.8f, -0.75f});
    ShowStage();
}

void ItemGenerator::Squeeze() {
    if (!image) return;
    image->SetScale(squeezed);
    Tween::Scale(*image, {1, 1}, beforeDispense + afterDispense, {.ease = Ease::OutBack});
}

// Updates the images. Each item grows until the hit that releases it. A closed flower hides its items.
void ItemGenerator::ShowStage(float delay) {
    if (!image) return;
    if (prefab.closedSprite)
        image->Child(0).Need<SpriteRenderer>().sprite = IsClosed() ? prefab.closedSprite : prefab.sprite;
    for (int item = 0; item < std::ssize(itemsGenerated); ++item) {
        const int releasedAt = prefab.FirstReleaseStage() + item;
        const bool isShown = !IsClosed() && currStage <= releasedAt;
        // With 3 stages and one item, the item is released at stage 2. It has 1/3, 2/3 and all of
        // `itemScale` at stages 0, 1 and 2.
        const float size =
            isShown ? itemScale * static_cast<float>(currStage + 1) / static_cast<float>(releasedAt + 1) : 0;
        Tween::Scale(image->Child(1 + item), {size, size}, afterDispense, {.ease = Ease::OutBack, .delay = delay});
    }
}

}  // namespace brisklane
