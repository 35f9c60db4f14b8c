/*
 * Waits for the player to hesitate, searches for a possible move and then repeats a hint for it: a
 * nudge of the piece and a border around the cells that will match. One coroutine waits and
 * searches; `IsMovePossible` then starts a second one that repeats the hint until it is stopped.
 * Each has its own handle, so `OnMove` can stop both. Pieces and border parts are kept as weak
 * references, because they can disappear while a hint is running. The tutorial's borders share the
 * list with the hint's, so `ClearBorder` removes both kinds.
 */
#include "board/hints/AI.h"

#include "board/BoardActivity.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/matching/MoveFinder.h"
#include "board/pieces/DrawOrder.h"
#include "board/pieces/Outline.h"
#include "board/pieces/PieceLook.h"
#include "engine/motion/Animator.h"

namespace brisklane {

namespace {

// Seconds until the board is searched, and then until the first hint. The pause doubles before each further hint.
constexpr double hintDelay01 = 3;
constexpr double hintDelay02 = 3;
constexpr double exponentialBackoffBase = 2;

constexpr OutlineLook hintLook{"board/hint_outer", "board/hint_straight", "board/hint_inner", orderHint};
constexpr OutlineLook tutorialLook{
    "board/tutorial_outer", "board/tutorial_straight", "board/tutorial_inner", orderTutorial + orderHint, "UI", false};
constexpr OutlineLook tutorialMoveLook{hintLook.outer, hintLook.straight, hintLook.inner, tutorialLook.order + 1, "UI"};

std::string MovementTo(Coord direction) {
    if (direction.col != 0) return direction.col < 0 ? "hintMoveL" : "hintMoveR";
    return direction.row < 0 ? "hintMoveU" : "hintMoveD";
}

// Returns the group with all cells that it surrounds. A border would otherwise also mark the hole in the middle.
std::vector<Square*> Filled(const std::vector<Square*>& board, const std::vector<Square*>& ring) {
    // Holds every cell that can be reached from the rim without crossing the ring. What is left in
    // the end is the ring and the holes inside it.
    std::vector<Square*> outside;
    const auto add = [&](Square* square) {
        if (std::ranges::count(ring, square) == 0 && std::ranges::count(outside, square) == 0)
            outside.push_back(square);
    };
    // Diagonals count as steps, so two ring cells that touch only at a corner don't hold the fill
    // back.
    constexpr Coord around[] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}};
    for (Square* square : board)
        if (std::ranges::any_of(around, [&](Coord to) { return !square->GetNeighbor(to.col, to.row); })) add(square);
    // `add` extends `outside` during this loop, so it goes by index; growth would invalidate
    // iterators.
    for (std::size_t next = 0; next < outside.size(); ++next)
        for (const Coord to : around)
            if (Square* square = outside[next]->GetNeighbor(to.col, to.row)) add(square);
    std::vector<Square*> filled = board;
    std::erase_if(filled, [&](Square* square) { return std::ranges::count(outside, square) > 0; });
    return filled;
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

    // The cells that will match after the move.
    std::vector<Cell> cells;
    // The piece leaves `oSq` and arrives at `xSq`. If cells A and B match with a piece that moves
    // from C to D, the border covers A, B and D.
    if (move->items.size() > 1)
        std::ranges::copy_if(move->items, std::back_inserter(cells), [&](Cell cell) { return cell != move->oSq; });
    if (move->xSq != noCell) cells.push_back(move->xSq);
    std::vector<WeakRef<Item>> movers;
    if (Item* mover = level.GetItem(move->oSq)) movers.emplace_back(mover);
    // This also stops the previous hint, before its handle is overwritten.
    ClearBorder();
    hint = level.StartOnBoard(ShowHint(std::move(movers), std::move(cells), MovementTo(move->direction)));
    return true;
}

bool AI::CanShowHint() const { return level.gameStatus() == GameState::Playing && level.activity->CanPlayerMove(); }

void AI::StartRoutine_CheckPossibleCombine() {
    search.Stop();
    search = level.StartOnBoard(CheckPossibleCombine());
}

Routine AI::CheckPossibleCombine() {
    co_await Seconds(hintDelay01);
    while (!CanShowHint()) co_await NextFrame();
    if (!IsMovePossible(true)) OnNoMove();
}

Routine AI::ShowHint(std::vector<WeakRef<Item>> pieces, std::vector<Cell> cells, std::string movement) {
    // With the backoff, the pauses last 3, 6 and 12 seconds and so on; without it, each lasts 3.
    for (double delay = hintDelay02;; delay *= BoardRules::Now().bUseExponentialBackoff ? exponentialBackoffBase : 1) {
        while (!CanShowHint()) co_await NextFrame();
        co_await Seconds(delay);
        // The border stays up between rounds, so later rounds repeat the nudge without drawing a
        // second one.
        if (borders.empty()) CreateBorder(level.SquaresOf(cells), hintLook);
        for (const WeakRef<Item>& piece : pieces)
            if (piece && piece->look) piece->look->Play(movement);
    }
}

// --- the border

void AI::StartRoutine_CreateFTUEBorder(const std::vector<Square*>& shown, const std::vector<Square*>& nextMoveSqueres) {
    ClearBorder();
    CreateBorder(Filled(level.GetSquaresArray(), shown), tutorialLook);
    CreateBorder(nextMoveSqueres, tutorialMoveLook);
}

void AI::CreateBorder(const std::vector<Square*>& squares, const OutlineLook& look) {
    if (!level.IsRendered() || squares.empty()) return;
    const auto parts = DrawOutline(
        level.GetSquaresArray(),
        [&squares](const Square& square) { return !square.IsNone() && std::ranges::count(squares, &square) > 0; },
        look);
    borders.insert(borders.end(), parts.begin(), parts.end());
}

void AI::ClearBorder() {
    hint.Stop();
    for (const WeakRef<SceneObject>& piece : std::exchange(borders, {}))
        if (piece) piece->Destroy();
}

void AI::OnMove() {
    ClearBorder();
    search.Stop();
    for (const WeakRef<Item>& item : std::exchange(nextMoveItems, {})) {
        auto* animator = item && item->look ? item->look->Object().Get<Animator>() : nullptr;
        // Any other animation, such as "destroy", is left to run.
        if (animator && animator->CurrentState().starts_with("hintMove")) animator->CrossFade("New State");
    }
}

}  // namespace brisklane
