#include "board/objects/ItemGenerator.h"

#include <numeric>

#include "board/Areas.h"
#include "board/BoardLedger.h"
#include "board/LevelManager.h"
#include "board/blasts/BlastEffects.h"
#include "board/goals/Goals.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/panel/Flying.h"
#include "board/pieces/AddPicture.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/SquareLook.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float beforeDispense = 0.2f;
constexpr float afterDispense = 0.2f;
constexpr float placingFlight = 0.5f;
constexpr float destructTime = 0.5f;
constexpr float restartTime = 2;

constexpr Vec2 squeezed{1.14f, 0.86f};
constexpr Vec2 itemPlace{0, -0.5f};
constexpr float itemScale = 0.55f;
constexpr Color restingTint{0.62f, 0.66f, 0.74f, 1};
constexpr int matchesForIngredient = 10;

}  // namespace

std::vector<Coord> CellsOf(const ItemGeneratorText& text, const BoardData& board) {
    const ItemGeneratorPrefab& prefab = ItemGeneratorPrefabs()[text.prefabIndx];
    std::vector<Coord> cells;
    for (int col = text.at.col; col < text.at.col + prefab.colSpan; ++col)
        for (int row = text.at.row; row < text.at.row + prefab.rowSpan; ++row)
            if (board.Contains({col, row})) cells.push_back({col, row});
    return cells;
}

ItemGenerator::ItemGenerator(LevelManager& level, const ItemGeneratorText& text)
    : prefab(ItemGeneratorPrefabs()[text.prefabIndx]), level(level) {
    for (const Coord at : CellsOf(text, level.Board())) squares.push_back(level.GetSquare(at.col, at.row));
    for (Square* square : squares) square->SetType(prefab.type);
    // The text counts back from the last stage.
    currStage = prefab.stages - 1 - std::clamp(text.startAtStage, 0, prefab.stages - 1);
    if (prefab.Capacity > 0) nItemsRemaining = prefab.Capacity;
}

int ItemGenerator::MatchesToCollect() const {
    const GeneratedItem& item = prefab.item;
    return item.itemType == ItemsTypes::INGREDIENT       ? matchesForIngredient
           : item.itemType == ItemsTypes::DIRECT_COLLECT ? 0
                                                         : item.itemLayer + 1;
}

// --- hits

Routine ItemGenerator::ProcessSquaresHit(CellHits hits) {
    const Busy busy(*level.ledger, Work::Hits, "a generator answers a hit");
    bool counts = false, byPowerup = false;
    for (const Square* square : squares) {
        const auto found = hits.find(square->cell);
        if (found == hits.end()) continue;
        byPowerup |= found->second.byPowerup;
        counts |= found->second.byPowerup || !prefab.hitByPowerupOnly;
    }
    if (!counts) co_return;
    while (state == State::ProcessingHit) co_await NextFrame();
    if (!ProcessHits(byPowerup)) co_return;

    state = State::ProcessingHit;
    const bool gives = currStage == prefab.stages;
    if (picture) {
        picture->SetScale(squeezed);
        Tween::Scale(*picture, {1, 1}, beforeDispense + afterDispense, {.ease = Ease::OutBack});
    }
    SoundBase::PlaySquareDestroySnd(prefab.type, gives ? 0 : 1);
    co_await Seconds(beforeDispense);
    const bool wasted = gives && !Dispense();
    co_await Seconds(afterDispense);
    if (state != State::ProcessingHit) co_return;
    state = State::StandBy;
    if (gives) currStage = prefab.opensAndCloses ? prefab.stages - 1 : 0;
    ShowStage(wasted ? restartTime : 0);
    if (nItemsRemaining == 0) UpdateTargetReached(false);
}

// Whether the hit brings it further.
bool ItemGenerator::ProcessHits(bool byPowerup) {
    if (state != State::StandBy || bTargetReached || IsClosed()) return false;
    lastProcessedPlayerOp = level.turn.playerOpID;
    currStage = byPowerup && prefab.bDispenseOnPwup ? prefab.stages : currStage + 1;
    return true;
}

void ItemGenerator::DoAutoTransition() {
    if (!prefab.opensAndCloses || state != State::StandBy || bTargetReached ||
        lastProcessedPlayerOp == level.turn.playerOpID)
        return;
    currStage = currStage == 0 ? prefab.stages - 1 : 0;
    ShowStage();
}

// --- what it gives

bool ItemGenerator::Dispense() {
    if (nItemsRemaining > 0) --nItemsRemaining;
    if (prefab.item.itemType != ItemsTypes::DIRECT_COLLECT) {
        level.StartOnBoard(PlaceOnBoard());
        return true;
    }
    if (!level.goals->HasTarget(prefab.item.targetType, true)) {
        DropAway();
        return false;
    }
    const int goal = level.goals->GetTargetIndx(prefab.item.targetType);
    level.goals->CollectCollectable(
        {.targetIndx = goal, .from = Middle() + itemPlace, .sprite = prefab.item.sprite, .scale = itemScale});
    level.itemGenerators->UpdateTargetsReached(goal, true);
    return true;
}

// Nobody wants it any more.
void ItemGenerator::DropAway() {
    if (!picture) return;
    SceneObject& item =
        AddPicture(*level.GameField, prefab.item.sprite, orderFlying, picture->Position() + itemPlace, itemScale);
    picture->Child(1).SetScale(0);
    level.StartOnBoard(SquareLook::Tumble(&item));
}

Routine ItemGenerator::PlaceOnBoard() {
    std::optional<Busy> busy(std::in_place, *level.ledger, Work::Gift, "a generator puts something on the board");
    ++nPlacing;
    Ref<Item> replaced;
    do {
        do co_await NextFrame();
        while (level.ledger->Has(Work::Fall) || level.ledger->Has(Work::Destruction));
        replaced = ChooseItemToReplace();
        if (!replaced) break;
        if (level.IsSeen()) {
            const Vec2 to = replaced->square->Position();
            const Vec2 cell{LevelView::squareWidth, LevelView::squareHeight};
            Throw({.sprite = prefab.item.sprite,
                   .from = Middle() + itemPlace,
                   .scale = itemScale,
                   .to = {to - cell / 2, cell}},
                  placingFlight);
        }
        co_await Seconds(placingFlight);
    } while (!replaced || replaced->Destroying() || replaced->currentType != ItemsTypes::NONE);

    if (replaced) {
        replaced->nextType = prefab.item.itemType;
        replaced->nextTypeClr = prefab.item.ingredientVariant;
        replaced->nextTypeSpecialPrefabIndx = prefab.item.itemSpecialPrefabIndx;
        replaced->nextTypeStartAtLayer = prefab.item.itemLayer;
        replaced->square->ClearLastHitMoveID();
        replaced->DestroyItem({.showScore = false, .blastType = eBlastType::Replace, .matchClr = -1});
    } else if (const int goal = level.goals->GetTargetIndx(prefab.item.targetType); goal >= 0) {
        // The board has no room for it.
        level.goals->CollectCollectable({.targetIndx = goal, .from = Middle(), .sprite = prefab.item.sprite});
    }
    --nPlacing;
    busy.reset();
    // It may stand where it leaves the board, or have taken the last move.
    level.OnCellsFreed();
}

// High up, where it has a way to go.
Item* ItemGenerator::ChooseItemToReplace() const {
    const BoardData& board = level.Board();
    std::vector<int> rows(board.rows);
    std::iota(rows.begin(), rows.end(), 0);
    for (int row = board.rows / 2 - 1; row > 0; --row) std::swap(rows[row], rows[Random::Rules().Range(0, row + 1)]);
    for (const int row : rows) {
        const std::vector<Cell> plain = GetItemsAtRow(board, row);
        if (!plain.empty()) return level.GetItem(plain[Random::Rules().Range(0, static_cast<int>(plain.size()))]);
    }
    return nullptr;
}

// --- its end

void ItemGenerator::UpdateTargetReached(bool bCollecting) {
    if (IsFullyCollected()) return;
    const int goal = level.goals->GetTargetIndx(prefab.item.targetType);
    const int left = goal < 0 ? 0 : level.goals->GetTargets()[goal].left;
    const bool reached = nItemsRemaining == 0 || left <= (bCollecting ? 1 : 0);
    if (!reached) return;
    const bool before = std::exchange(bTargetReached, true);
    if (prefab.destructible) {
        state = State::Destroying;
        level.StartOnBoard(Destruct());
    } else if (!before && picture) {
        Tween::Tint(*picture, restingTint, destructTime);
    }
}

Routine ItemGenerator::Destruct() {
    std::optional<Busy> busy(std::in_place, *level.ledger, Work::Gift, "a generator leaves the board");
    while (nPlacing > 0) co_await NextFrame();
    co_await Seconds(destructTime);
    level.effects->ShowShards(KindOf(prefab.type).ShardsOf(0), Middle());
    SoundBase::PlaySquareDestroySnd(prefab.type, 0);
    if (picture) picture->Destroy();
    for (Square* square : squares) square->SetType(SquareTypes::EMPTY);
    state = State::Destroyed;
    busy.reset();
    level.OnCellsFreed();
}

// --- what it shows

Vec2 ItemGenerator::Middle() const { return (squares.front()->Position() + squares.back()->Position()) / 2; }

void ItemGenerator::CreatePicture() {
    picture = &SceneObject::Create("ItemGenerator", level.GameField.Get());
    picture->SetPosition((squares.front()->Object().Position() + squares.back()->Object().Position()) / 2);
    AddPicture(*picture, prefab.sprite, orderObstacle);
    AddPicture(*picture, prefab.item.sprite, orderObstacle + 1, itemPlace, itemScale);
    if (prefab.hitByPowerupOnly) AddPicture(*picture, "board/power_only", orderObstacle + 2, {0.8f, -0.75f});
    ShowStage();
}

// The item grows until it is ready; a closed flower hides it.
void ItemGenerator::ShowStage(float delay) {
    if (!picture) return;
    const float ready = static_cast<float>(currStage + (prefab.opensAndCloses ? 0 : 1)) /
                        static_cast<float>(prefab.stages - (prefab.opensAndCloses ? 1 : 0));
    Tween::Scale(picture->Child(1), {itemScale * ready, itemScale * ready}, afterDispense,
                 {.ease = Ease::OutBack, .delay = delay});
}

}  // namespace brisklane
