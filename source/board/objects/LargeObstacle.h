#pragma once

#include <memory>

#include "board/objects/HitBatches.h"
#include "board/objects/ObjectTexts.h"
#include "board/objects/ObstaclePrefab.h"
#include "board/pieces/Square.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

// An obstacle on several cells. Whatever reaches it in one batch of hits counts as a single hit.
class LargeObstacle {
public:
    // `text` has a kind and a place. The obstacle's cells are obstacles from now on.
    static std::unique_ptr<LargeObstacle> Create(LevelManager& level, const LargeObstacleText& text);
    virtual ~LargeObstacle();

    const ObstaclePrefab& prefab;
    const ObstacleType type;
    // The cells that it still covers, its first one before all others.
    std::vector<Square*> squares;

    bool Covers(const Square& square) const;
    bool IsFullyCollected() const { return fullyCollected; }
    virtual int LayersLeft() const = 0;

    // Answers one batch of hits; true when cells became free.
    bool TakeHits(const CellHits& hits);
    // Shows at once that a blast has reached it. What the blast does comes when all its hits are gathered.
    void FeelBlast();
    // To be called only while somebody can see the board.
    void CreatePicture();

protected:
    LargeObstacle(LevelManager& level, const ObstaclePrefab& prefab, std::vector<Square*> squares);

    // One hit, by a blast or with the colours of matches.
    virtual bool TakeHit(bool byPowerup, const std::vector<int>& matchColors) = 0;
    virtual bool HasLayerWithColor(int /*color*/) const { return false; }
    virtual void Draw(SceneObject& picture) = 0;

    // A layer breaks, and what it held flies to the goal, if that is open and wants it. `color` is that of its fruit.
    void Release(bool serves, const Sprite& sprite, int layer, Vec2 from, int color = -1);
    void Free(Square& square);
    Vec2 Middle() const;
    // The old picture fades over the new one.
    void Redraw(float fadeTime = 0);

    LevelManager& level;
    WeakRef<SceneObject> picture;

private:
    bool fullyCollected = false;
};

}  // namespace brisklane
