#include "board/hints/AI.h"

#include "board/BoardLedger.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/matching/MoveFinder.h"
#include "board/neighbours/LevelTutorial.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/Outline.h"
#include "board/pieces/PieceLook.h"
#include "engine/motion/Animator.h"

namespace brisklane {

namespace {

// In seconds: until the board is searched, then until the first hint. Each further one takes twice as long.
constexpr double hintDelay01 = 3;
constexpr double hintDelay02 = 3;
constexpr double exponentialBackoffBase = 2;

constexpr OutlineLook hintLook{"board/hint_outer", "board/hint_straight", "board/hint_inner", orderHint};
constexpr OutlineLook lessonLook{hintLook.outer, hintLook.straight, hintLook.inner, orderLesson + orderHint, "UI"};

// How the piece that is to move shows its way; power-ups that fire where they are stay still.
std::string MovementTo(Coord direction) {
    if (direction.col != 0) return direction.col < 0 ? "hintMoveL" : "hintMoveR";
    return direction.row < 0 ? "hintMoveU" : "hintMoveD";
}

}  // namespace

bool AI::IsMovePossible(bool bShowTip) {
    const BoardData& board = level.Board();
    if (!HasPieces(board)) return true;
    const std::optional<PossibleMove> move = FindMove(board);
    nextMoveItems.clear();
    if (!move) return false;
    for (Item* item : level.ItemsOn(move->items)) nextMoveItems.emplace_back(item);
    if (!bShowTip || LevelTutorial::Get().IsStepPending()) return true;

    // The cells that match once the piece has moved.
    std::vector<Cell> cells;
    if (move->items.size() > 1)
        std::ranges::copy_if(move->items, std::back_inserter(cells), [&](Cell cell) { return cell != move->oSq; });
    if (move->xSq != noCell) cells.push_back(move->xSq);
    std::vector<Ref<Item>> movers;
    if (Item* mover = level.GetItem(move->oSq)) movers.emplace_back(mover);
    ClearBorder();
    hint = level.StartOnBoard(ShowHint(std::move(movers), std::move(cells), MovementTo(move->direction)));
    return true;
}

bool AI::IsAwaited() const { return level.gameStatus() == GameState::Playing && level.ledger->MayMove(); }

void AI::StartRoutine_CheckPossibleCombine() {
    search.Stop();
    search = level.StartOnBoard(CheckPossibleCombine());
}

Routine AI::CheckPossibleCombine() {
    co_await Seconds(hintDelay01);
    while (!IsAwaited()) co_await NextFrame();
    if (!IsMovePossible(true)) OnNoMove();
}

Routine AI::ShowHint(std::vector<Ref<Item>> pieces, std::vector<Cell> cells, std::string movement) {
    for (double delay = hintDelay02;; delay *= BoardRules::Now().bUseExponentialBackoff ? exponentialBackoffBase : 1) {
        while (!IsAwaited()) co_await NextFrame();
        co_await Seconds(delay);
        if (goSqBorders.empty()) CreateBorder(cells, hintLook);
        for (const Ref<Item>& piece : pieces)
            if (piece && piece->look) piece->look->Play(movement);
    }
}

// --- the border

void AI::StartRoutine_CreateFTUEBorder(const std::vector<Square*>& nextMoveSqueres) {
    ClearBorder();
    std::vector<Cell> cells;
    for (const Square* square : nextMoveSqueres) cells.push_back(square->cell);
    CreateBorder(cells, lessonLook);
}

void AI::CreateBorder(const std::vector<Cell>& cells, const OutlineLook& look) {
    if (!level.IsSeen() || cells.empty()) return;
    goSqBorders = DrawOutline(
        level.GetSquaresArray(),
        [&cells](const Square& square) { return !square.IsNone() && std::ranges::count(cells, square.cell) > 0; },
        look);
}

void AI::ClearBorder() {
    hint.Stop();
    for (const Ref<SceneObject>& piece : std::exchange(goSqBorders, {}))
        if (piece) piece->Destroy();
}

void AI::OnMove() {
    ClearBorder();
    search.Stop();
    for (const Ref<Item>& item : std::exchange(nextMoveItems, {})) {
        auto* animator = item && item->look ? item->look->Object().Get<Animator>() : nullptr;
        if (animator && animator->CurrentState().starts_with("hintMove")) animator->CrossFade("New State");
    }
}

}  // namespace brisklane
