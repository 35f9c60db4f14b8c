#pragma once

#include <array>

#include "engine/core/EnumTable.h"
#include "engine/core/Geometry.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

using namespace engine;

class LevelConfig;

// The properties of a kind of cell: one row of the table in CellKinds.cpp. The rules check these properties instead of
// comparing types. The only exceptions are NONE (a hole) and EMPTY (a cell without an obstacle).
struct CellKind {
    // How a level's text places the kind: as the ground of a cell or on top of it. Objects that cover several cells
    // create their own cells, which are `Never` in the text.
    enum class Placement { Never, AsGround, OnGround };
    enum class Object { None, LargeObstacle, ItemGenerator };
    // The effect of a hit on the cell. Only cells with `Breaks` are worth hitting.
    enum class Hit { Passes, Breaks, IsStopped };

    // Images numbered from 1. Layers above `count` use the last image.
    struct Layers {
        const char* image = nullptr;
        int count = 0;
    };
    // Neighbouring cells that are drawn as one shape, with an image on each cell.
    struct Region {
        engine::Color tint;
        const char* layer = nullptr;
    };

    SquareTypes type = SquareTypes::NONE;
    // The letter for this kind when a board is printed as text.
    char symbol = ' ';

    // --- pieces
    bool canGoInto = false;
    // Holds its piece until the last layer is gone.
    bool cagesPiece = false;
    bool conveyorMoves = false;
    // Pieces can't fall into or past this cell.
    bool blocksFalls = false;

    // --- at the start of the level
    Placement placement = Placement::Never;
    // For kinds that only exist in level texts, such as DOUBLEBLOCK: the kind that they become on the board, with the
    // same number of layers.
    SquareTypes becomes = SquareTypes::NONE;
    Object object = Object::None;
    int layers = 0;
    // The setting with the number of layers, for cells without a number in the level's text. `nullptr` if the kind
    // always starts with `layers`.
    int LevelConfig::*defaultLayers = nullptr;
    // Takes over a neighbouring cell after each move that doesn't break any cell of this kind.
    bool spreads = false;

    // --- hits
    Hit hit = Hit::Passes;
    bool isHitByNeighbours = false;
    // Points per layer.
    int score = 0;

    // --- its goal
    TargetType goal = TargetType::NONE;
    const char* goalImage = nullptr;

    // --- looks
    Layers images = {};
    Region region = {};
    // Templates in effects/shards for the debris of a broken layer. The first one belongs to the last layer, and the
    // last one to all higher layers.
    std::array<const char*, 3> shards = {};

    // The debris template for a layer, counted from 0, or `nullptr` if the kind never breaks.
    const char* ShardsOf(int layer) const;
    bool IsGround() const { return placement == Placement::AsGround && layers > 0; }
};

extern const std::array<CellKind, countOf<SquareTypes>> cellKinds;

inline const CellKind& KindOf(SquareTypes type) { return cellKinds[static_cast<std::size_t>(type)]; }

// The kind that level texts use for ground with this many layers: DOUBLEBLOCK for a BLOCK with two layers. Returns all
// other kinds unchanged.
SquareTypes KindInTexts(SquareTypes type, int layers);

inline bool CanGoInto(SquareTypes type) { return KindOf(type).canGoInto; }
inline bool CanGoOut(SquareTypes type) { return !KindOf(type).cagesPiece; }
inline bool CanConveyorMove(SquareTypes type) { return KindOf(type).conveyorMoves; }
inline bool IsHaveDestroybleObstacle(SquareTypes type) { return KindOf(type).hit == CellKind::Hit::Breaks; }
inline bool IsLargeObstacle(SquareTypes type) { return KindOf(type).object == CellKind::Object::LargeObstacle; }
inline bool IsItemGenerator(SquareTypes type) { return KindOf(type).object == CellKind::Object::ItemGenerator; }

}  // namespace brisklane
