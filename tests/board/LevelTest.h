#pragma once

#include <initializer_list>
#include <string>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/cascade/Cascade.h"
#include "board/moves/MoveInput.h"
#include "tests/board/BoardDrawing.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {

// Returns a level text with a board that is drawn as in `Draw`, one string per row. There are no refills, unless
// `header` allows them.
inline std::string LevelText(std::initializer_list<std::string_view> rows, std::string header = "Item Gen Cols 99\n") {
    const int cols = static_cast<int>(rows.begin()->size());
    std::string text = fmt::format(
        "DIFFICULTY EASY\nTARGETS SCORE:1000000\nSIZE {}/{}\nLIMIT 0/30\nCOLOR LIMIT 6\nSTARS 100/200/300\n{}", cols,
        rows.size(), header);
    const BoardData board = Draw(rows);
    const auto addRows = [&](auto token) {
        for (int row = 0; row < board.rows; ++row) {
            for (int col = 0; col < cols; ++col) text += token(board[board.At(col, row)]) + " ";
            text += "\n";
        }
    };
    addRows([](const CellData& cell) -> std::string {
        return cell.type == SquareTypes::NONE ? "00" : cell.type == SquareTypes::SOLIDBLOCK ? "140" : "10";
    });
    addRows([](const CellData& cell) -> std::string {
        if (!cell.piece) return "8,0";
        return fmt::format("{},{}", static_cast<int>(cell.piece->currentType), cell.piece->COLOR % maxColors);
    });
    return text;
}

// A level with simulated time that isn't rendered.
class LevelTest : public kit::WorldTest {
protected:
    // Plays a level text until the player can move.
    void Play(std::string text) {
        LevelManager::GivenText = std::move(text);
        level = &SceneObject::Create("LevelManager").Add<LevelManager>();
        RunUntil([this] { return level->gameStatus() == GameState::Playing && level->activity->IsSettled(); });
    }
    void Swap(Coord from, Coord to) {
        level->moves->Swap(*level->GetSquare(from.col, from.row), *level->GetSquare(to.col, to.row));
    }
    void Tap(Coord at) {
        const Vec2 place = level->GetSquare(at.col, at.row)->Position();
        level->moves->Press(place);
        level->moves->Release(place);
    }
    void Settle() {
        RunFrame();
        RunUntil([this] { return level->activity->IsSettled(); });
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        for (int frame = 0; frame < 3600; ++frame) {
            if (condition()) return;
            RunFrame();
        }
        ADD_FAILURE() << "the condition did not become true within a minute";
    }
    // True if no piece can fall and no cell needs a new piece. Also true if portals form a loop.
    bool IsFilled() {
        BoardData board = level->Board();
        bool leftToRight = false;
        const FallComputation fall = ComputeFallPaths(board, leftToRight);
        return fall.falls.empty() || fall.stuck;
    }
    std::vector<std::string> Shown() { return Show(level->Board()); }

    LevelManager* level = nullptr;
};

}  // namespace brisklane
