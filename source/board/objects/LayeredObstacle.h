#pragma once

#include "board/objects/LargeObstacle.h"

namespace brisklane {

// An obstacle that loses one layer with each hit.
class LayeredObstacle : public LargeObstacle {
public:
    LayeredObstacle(LevelManager& level, const ObstaclePrefab& prefab, const LargeObstacleText& text,
                    std::vector<Square*> squares);

    int LayersLeft() const override { return static_cast<int>(layers.size()); }
    // If the obstacle can change its colour, gives it the next colour of the level.
    void UpdateColorChangerLayers();
    void RemoveCollectable();

protected:
    bool TakeHit(bool byPowerup, const std::vector<int>& matchColors) override;
    bool HasLayerWithColor(int color) const override { return GetLayerIndxWithColor(color) >= 0; }
    void Draw(SceneObject& image) override;

private:
    struct Layer {
        const char* sprite;
        // The colour of the match that removes the layer, or -1.
        int matchColor = -1;
        // The layer's position on a shelf, relative to the middle of the shelf.
        Vec2 place = {};
    };
    // The index of the highest layer with this colour that can be removed, or -1.
    int GetLayerIndxWithColor(int color) const;
    int ChooseLayer(bool byPowerup, const std::vector<int>& matchColors) const;
    Sprite CollectableOf(const Layer& layer) const;
    // The size at which the contents of a removed layer begin to fly.
    float FlyingScaleOf(const Layer& gone) const;

    // From the lowest to the highest.
    std::vector<Layer> layers;
    bool hasCollectable = true;
};

}  // namespace brisklane
