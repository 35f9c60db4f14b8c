#pragma once

#include <array>

#include "board/EnumTable.h"
#include "engine/core/Geometry.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

class LevelConfig;

// What a kind of cell is: one row of the table in CellKinds.cpp. The rules ask the row, and know no kind by name but
// NONE, a hole, and EMPTY, a cell with nothing on it.
struct CellKind {
    // Where a level's text lays it; objects of several cells bring their own.
    enum class Laid { Never, AsGround, OnGround };
    enum class Object { None, LargeObstacle, ItemGenerator };
    // Only what breaks is something to hit; a hit passes a free cell, and stops at what withstands it.
    enum class Hit { Passes, Breaks, IsStopped };

    // Numbered pictures, from 1 on; the last one serves for all higher layers.
    struct Layers {
        const char* picture = nullptr;
        int count = 0;
    };
    // Cells that are drawn as one body, with a picture on each.
    struct Region {
        engine::Color tint;
        const char* layer = nullptr;
    };

    SquareTypes type = SquareTypes::NONE;
    // Its letter in a board that is printed as text.
    char sign = ' ';

    // --- pieces
    bool canGoInto = false;
    // It holds its piece until its last layer is hit.
    bool cagesPiece = false;
    bool conveyorMoves = false;
    // Pieces fall no further here.
    bool endsFalls = false;

    // --- its start
    Laid laid = Laid::Never;
    // Ground that only texts know by a name of its own: what it is on the board, with as many layers.
    SquareTypes standsAs = SquareTypes::NONE;
    Object object = Object::None;
    int layers = 0;
    // Tells how many layers it has where the level's text doesn't say so; none for a kind that always has the same.
    int LevelConfig::*usualLayers = nullptr;
    // It takes a neighbour's cell after each move that breaks none of it.
    bool spreads = false;

    // --- hits
    Hit hit = Hit::Passes;
    bool hearsNeighbours = false;
    // Points for each layer.
    int score = 0;

    // --- its goal
    TargetType goal = TargetType::NONE;
    const char* goalPicture = nullptr;

    // --- how it looks
    Layers pictures = {};
    Region region = {};
    // What flies about when a layer breaks: templates of effects/shards, that of the last layer first. The last one
    // serves for all higher layers.
    std::array<const char*, 3> shards = {};

    // The template for a layer, counted from 0; none for a kind that never breaks.
    const char* ShardsOf(int layer) const;
    bool IsGround() const { return laid == Laid::AsGround && layers > 0; }
};

extern const std::array<CellKind, countOf<SquareTypes>> cellKinds;

inline const CellKind& KindOf(SquareTypes type) { return cellKinds[static_cast<std::size_t>(type)]; }

// The kind as which texts lay ground with so many layers; any other kind stays the same.
SquareTypes NameInTexts(SquareTypes type, int layers);

inline bool CanGoInto(SquareTypes type) { return KindOf(type).canGoInto; }
inline bool CanGoOut(SquareTypes type) { return !KindOf(type).cagesPiece; }
inline bool CanConveyorMove(SquareTypes type) { return KindOf(type).conveyorMoves; }
inline bool IsHaveDestroybleObstacle(SquareTypes type) { return KindOf(type).hit == CellKind::Hit::Breaks; }
inline bool IsLargeObstacle(SquareTypes type) { return KindOf(type).object == CellKind::Object::LargeObstacle; }
inline bool IsItemGenerator(SquareTypes type) { return KindOf(type).object == CellKind::Object::ItemGenerator; }

}  // namespace brisklane
