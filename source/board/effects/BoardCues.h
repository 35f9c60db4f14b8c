#pragma once

#include <boost/describe/enum.hpp>
#include <memory>

#include "board/BoardTypes.h"
#include "engine/core/Finally.h"
#include "engine/core/Geometry.h"

namespace brisklane {

struct BlastData;
enum class SquareTypes;

// What happens on the board and is seen, heard or felt in more than one way.
BOOST_DEFINE_ENUM_CLASS(BoardCue, ClockStarts, PiecesSwap, WallIsHit, PropellerStarts, PropellerStrikes,
                        PropellerArrives, BombStrikes, TNTStrikes, RainbowPops, RainbowEnds, StarLands)

// Shows and plays what happens on the board: the rules say what it is, the tables in BoardCues.cpp how it looks and
// sounds. What has only a sound or only a picture is started where it happens, by SoundBase and BlastEffects.
class BoardCues {
public:
    explicit BoardCues(LevelManager& level) : level(level) {}

    // Shows a moment at a place of the world, its picture turned by so many degrees.
    void Play(BoardCue what, engine::Vec2 place, float degrees = 0);
    // Two power-ups go off together, in either order.
    void Pair(ItemsTypes first, ItemsTypes second, engine::Vec2 place);
    // A power-up goes off alone. What it does to the board has sounds of its own.
    void GoesOff(ItemsTypes powerup, engine::Vec2 place);
    // Rockets fly along the line of a cell and `depth` lines on each side.
    void RocketLines(const Square& centre, bool horizontal, int depth);
    // A layer of an obstacle breaks; `color` is that of the fruit in it.
    void LayerBreaks(SquareTypes kind, int layer, engine::Vec2 place, int color = -1, float scale = 1);

    // A blast pushes the piece when it gets there, after so many seconds.
    void Push(Item& item, engine::Vec2 force, float delay, const BlastData& blast);
    void EndPush(Item& item);

    // --- a rainbow; what is held is seen until it is dropped
    using Held = std::unique_ptr<engine::Finally>;
    // The rainbow gathers its strength, for a colour or for the power-up that it gives.
    Held RainbowCharges(Item& rainbow, ItemsTypes gives, int color);
    void RainbowRay(engine::Vec2 from, engine::Vec2 to, float seconds, int color);
    Held PieceGlows(engine::Vec2 place);

private:
    LevelManager& level;
};

}  // namespace brisklane
