#pragma once

#include <vector>

#include "board/BoardData.h"
#include "board/level_text/LevelConfig.h"
#include "board/pieces/Item.h"
#include "board/pieces/Square.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

// The board of a level. Builds cells and pieces from the level's text, and finds them by position.
class LevelView : public Component {
public:
    // The size of a cell in world units.
    static constexpr float squareWidth = 1.2f;
    static constexpr float squareHeight = 1.2f;

    LevelConfig LC;
    // The parent of all cells and pieces. Coroutines started with `StartOnBoard` or `ShowOnBoard` run on it, so that
    // they end with the board.
    WeakRef<SceneObject> GameField;
    PlayerSkillLevel playerSkillLevel = PlayerSkillLevel::SL_3;
    int totalPlayableSquares = 0;
    int nPlusNItemsGenerated = 0;
    std::vector<Square*> collectorSquares;

    // Fires when an object frees some of its cells, so that pieces can fall into them.
    Event<> OnCellsFreed;

    // --- look-ups. Cells live as long as the board. A coroutine that waits must keep a `WeakRef`.
    // Returns `nullptr` outside the grid, or the nearest cell if `safe` is true.
    Square* GetSquare(int col, int row, bool safe = false) const;
    Square* GetSquare(Cell cell) const { return cell == noCell ? nullptr : squares[cell]; }
    Item* GetItem(int col, int row) const;
    Item* GetItem(Cell cell) const;
    // Row by row, including holes.
    const std::vector<Square*>& GetSquaresArray() const { return squares; }
    // Row by row.
    std::vector<Item*> GetItems() const;
    std::vector<Item*> ItemsOn(const std::vector<Cell>& cells) const;
    std::vector<Square*> SquaresOf(const std::vector<Cell>& cells) const;
    // A plain piece of the most common colour, or `nullptr` if the board has no plain pieces.
    Item* GetItemOfMostCommonColor();
    // Up to `count` random plain pieces. With `bIgnoreZeroProbColors`, only pieces whose colour the level still
    // generates.
    std::vector<Item*> GetRandomItems(int count, bool bIgnoreZeroProbColors = false);
    // The cell's position relative to `GameField`.
    Vec2 PositionOf(Cell cell) const;
    // The top left and the bottom right corner of the area that contains cells.
    std::pair<Coord, Coord> Corners() const;
    // The area that the board covers in world units when it isn't moving or shaking.
    Rect BoardRect() const;
    // `nullptr` if there is no cell at this point.
    Square* SquareAt(Vec2 worldPoint) const;

    BoardData& Board() { return board; }
    const BoardData& Board() const { return board; }

    // --- the level's text
    const ItemEditor& GetLevelItem(Cell cell) const { return LC.levelItems[cell]; }
    int GetLevelItemPlusNIndx(Cell cell) const { return LC.plusNIndices[cell]; }
    // The colours with a chance above 0, in ascending order.
    std::vector<int> GetProbableColors() const;
    bool HasIngredientTarget() const;
    bool AllPlusNItemsGenerated() const { return nPlusNItemsGenerated >= LC.maxPlusNItems; }
    int GetIndxForPlusNItem() const;

    // --- building
    // Replaces the board with the one in the level's text, and fills it with pieces.
    void GenerateLevel();
    void ClearBoard();
    // Turns a cell into an obstacle that grows during play, such as a vine. Destroys the cell's piece.
    void CreateObstacles(Square& square, SquareTypes type);
    // True if the board has images and effects. Always true if the game has a window.
    bool IsRendered() const { return isRendered; }
    // Creates the images of the whole board, and from now on those of new pieces.
    void StartRendering();
    // Start a coroutine that ends with the board. Use `StartOnBoard` for everything that affects the game, because it
    // runs in fixed time steps. Use `ShowOnBoard` for animations only: it runs once per frame.
    RoutineHandle StartOnBoard(Routine routine);
    RoutineHandle ShowOnBoard(Routine routine);

protected:
    virtual void CreateBoardObjects() {}
    virtual void OnObstacleCreated(Square& /*square*/) {}
    virtual void CreateImages();

private:
    void CreateSquare(Cell cell);
    void CreateArrow(Square& square);
    Vec2 RestPosition() const;
    void GenerateOutlineNew();
    void GenerateLevelItems();

    BoardData board;
    std::vector<Square*> squares;
    bool isRendered = false;
};
BOOST_DESCRIBE_STRUCT(LevelView, (Component), (GameField))

}  // namespace brisklane
