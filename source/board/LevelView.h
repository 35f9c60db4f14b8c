#pragma once

#include <vector>

#include "board/BoardData.h"
#include "board/level_text/LevelConfig.h"
#include "board/pieces/Item.h"
#include "board/pieces/Square.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

// The board of one level: builds its cells and pieces from the level's text and finds them again.
class LevelView : public Component {
public:
    // Width and height of a cell in units of the world.
    static constexpr float squareWidth = 1.2f;
    static constexpr float squareHeight = 1.2f;

    LevelConfig LC;
    // The parent of all cells and pieces. Everything that happens on the board runs as a routine of it and ends with
    // the board.
    WeakRef<SceneObject> GameField;
    PlayerSkillLevel playerSkillLevel = PlayerSkillLevel::SL_3;
    int totalPlayableSquares = 0;
    int nPlusNItemsGenerated = 0;
    std::vector<Square*> collectorSquares;

    // Objects have left cells of theirs: pieces may fall there.
    Event<> OnCellsFreed;

    // --- look-ups. Cells live as long as the board; a routine that waits keeps a Ref.
    // nullptr outside the grid; the nearest cell when `safe`.
    Square* GetSquare(int col, int row, bool safe = false) const;
    Square* GetSquare(Cell cell) const { return cell == noCell ? nullptr : squares[cell]; }
    Item* GetItem(int col, int row) const;
    Item* GetItem(Cell cell) const;
    // Row by row, holes included.
    const std::vector<Square*>& GetSquaresArray() const { return squares; }
    // The pieces on the board, row by row; cells without one are left out.
    std::vector<Item*> GetItems() const;
    std::vector<Item*> ItemsOn(const std::vector<Cell>& cells) const;
    std::vector<Square*> SquaresOf(const std::vector<Cell>& cells) const;
    // A plain piece of the colour that the board has most of; nullptr without any.
    Item* GetItemOfMostCommonColor();
    // Up to `count` plain pieces by chance; perhaps only those of colours that the level still makes.
    std::vector<Item*> GetRandomItems(int count, bool bIgnoreZeroProbColors = false);
    // Where a cell lies in the board's own frame.
    Vec2 PlaceOf(Cell cell) const;
    // The upper left and the lower right corner of what there is of the board.
    std::pair<Coord, Coord> Corners() const;
    // What the resting board takes up of the world, from corner to corner.
    Rect PlaceOnScreen() const;
    // The cell under a point of the world; nullptr beside the board.
    Square* SquareAt(Vec2 worldPoint) const;

    // The board as it stands, for the rules.
    BoardData& Board() { return board; }
    const BoardData& Board() const { return board; }

    // --- the level's text
    const ItemEditor& GetLevelItem(Cell cell) const { return LC.levelItems[cell]; }
    int GetLevelItemPlusNIndx(Cell cell) const { return LC.plusNIndices[cell]; }
    // The colours with a chance above 0, in increasing order.
    std::vector<int> GetProbableColors() const;
    bool HasIngredientTarget() const;
    bool AllPlusNItemsGenerated() const { return nPlusNItemsGenerated >= LC.maxPlusNItems; }
    int GetIndxForPlusNItem() const;

    // --- building
    // Replaces the board by the one of the level's text. The start pieces stand; other pieces come with the refill.
    void GenerateLevel();
    void ClearBoard();
    // An obstacle that grows during play: a thriving block. The cell's piece makes room.
    void CreateObstacles(Square& square, SquareTypes type);
    // Whether anybody can see the board. Without, nothing is made for show; a window always looks.
    bool IsRendered() const { return seen; }
    // Makes all pictures of the board as it stands, and those that come.
    void StartRendering();
    // Both start a routine that ends with this board: StartOnBoard in steps, for what decides anything, and ShowOnBoard
    // with the frames, for what is only seen.
    RoutineHandle StartOnBoard(Routine routine);
    RoutineHandle ShowOnBoard(Routine routine);

protected:
    virtual void CreateBoardObjects() {}
    // An obstacle has grown on the cell.
    virtual void ShowGrown(Square& /*square*/) {}
    // Makes the pictures of what lies on and between the cells.
    virtual void CreatePictures();

private:
    void CreateSquare(Cell cell);
    void CreateArrow(Square& square);
    Vec2 RestingPlace() const;
    void GenerateOutlineNew();
    void GenerateLevelItems();

    BoardData board;
    std::vector<Square*> squares;
    bool seen = false;
};
BOOST_DESCRIBE_STRUCT(LevelView, (Component), (GameField))

}  // namespace brisklane
