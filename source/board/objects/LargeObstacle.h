#pragma once

#include <memory>

#include "board/objects/HitBatches.h"
#include "board/objects/ObjectTexts.h"
#include "board/objects/ObstaclePrefab.h"
#include "board/pieces/Square.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

// An obstacle on several cells. All hits of a batch count as a single hit.
class LargeObstacle {
public:
    // `text` must contain a valid kind and position. Changes the kind of all cells that the obstacle covers.
    static std::unique_ptr<LargeObstacle> Create(LevelManager& level, const LargeObstacleText& text);
    virtual ~LargeObstacle();

    const ObstaclePrefab& prefab;
    const ObstacleType type;
    // The cells that it still covers, starting with its first one.
    std::vector<Square*> squares;

    bool Covers(const Square& square) const;
    bool IsFullyCollected() const { return fullyCollected; }
    virtual int LayersLeft() const = 0;

    // Reacts to one batch of hits. Returns true if cells have become free.
    bool TakeHits(const CellHits& hits);
    // Shows at once that a blast has reached the obstacle. The effect of the blast follows when its batch of hits is
    // complete.
    void ShowBlast();
    // Call this only while the board is rendered.
    void CreateImage();

protected:
    LargeObstacle(LevelManager& level, const ObstaclePrefab& prefab, std::vector<Square*> squares);

    // Takes a single hit: from a blast, or from matches of these colours. Returns false if it has no effect.
    virtual bool TakeHit(bool byPowerup, const std::vector<int>& matchColors) = 0;
    virtual bool HasLayerWithColor(int /*color*/) const { return false; }
    virtual void Draw(SceneObject& image) = 0;

    // Breaks a layer. If `countsForGoal` is true and the goal is unfinished, the contents of the layer fly to the goal.
    // `color` is the colour of the fruit inside, and `scale` the size at which the contents begin to fly.
    void Release(bool countsForGoal, const Sprite& sprite, int layer, Vec2 from, int color = -1, float scale = 1);
    void Free(Square& square);
    Vec2 Middle() const;
    // Replaces the image. If `fadeTime` isn't 0, the old image fades on top of the new one.
    void Redraw(float fadeTime = 0);

    LevelManager& level;
    WeakRef<SceneObject> image;

private:
    bool fullyCollected = false;
};

}  // namespace brisklane
