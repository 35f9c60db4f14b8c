#pragma once

#include <boost/describe/enum.hpp>
#include <memory>

#include "board/BoardTypes.h"
#include "engine/core/Finally.h"
#include "engine/core/Geometry.h"

namespace brisklane {

struct BlastData;
enum class SquareTypes;

// Events on the board that have several effects at once: images, sounds or shaking.
BOOST_DEFINE_ENUM_CLASS(BoardCue, ClockStarts, PiecesSwap, WallIsHit, PropellerStarts, PropellerStrikes,
                        PropellerArrives, BombStrikes, TNTStrikes, RainbowPops, RainbowEnds, StarLands)

// Shows and plays events on the board. The rules report an event, and the tables in BoardCues.cpp define how it looks
// and sounds. If an event has only a sound or only an image, call `SoundBase` or `BlastEffects` directly.
class BoardCues {
public:
    explicit BoardCues(LevelManager& level) : level(level) {}

    void Play(BoardCue what, engine::Vec2 place, float degrees = 0);
    // The order of the two power-ups doesn't matter.
    void PlayPair(ItemsTypes first, ItemsTypes second, engine::Vec2 place);
    // Shows the explosion of a single power-up, without a sound.
    void ShowExplosion(ItemsTypes powerup, engine::Vec2 place);
    // Shows rockets that fly along the row or column of a cell, and along `depth` lines on each side.
    void ShowRockets(const Square& centre, bool horizontal, int depth);
    // Shows how a layer of an obstacle breaks. `color` is the colour of the fruit inside.
    void ShowLayerBreak(SquareTypes kind, int layer, engine::Vec2 place, int color = -1, float scale = 1);

    // Pushes a piece when a blast reaches it, `delay` seconds from now.
    void Push(Item& item, engine::Vec2 force, float delay, const BlastData& blast);
    void EndPush(Item& item);

    // --- pinwheels. Effects returned as `EffectHandle` are visible until the handle is destroyed.
    using EffectHandle = std::unique_ptr<engine::Finally>;
    EffectHandle ShowRainbowCharge(Item& rainbow, ItemsTypes gives, int color);
    void ShowRainbowRay(engine::Vec2 from, engine::Vec2 to, float seconds, int color);
    EffectHandle ShowPieceGlow(engine::Vec2 place);

private:
    LevelManager& level;
};

}  // namespace brisklane
