#pragma once

#include "board/objects/LargeObstacle.h"

namespace brisklane {

// An obstacle of layers, which go one by one.
class LayeredObstacle : public LargeObstacle {
public:
    LayeredObstacle(LevelManager& level, const ObstaclePrefab& prefab, const LargeObstacleText& text,
                    std::vector<Square*> squares);

    int LayersLeft() const override { return static_cast<int>(layers.size()); }
    // If the obstacle changes its colour, it takes the next one of the level.
    void UpdateColorChangerLayers();
    // Makes it an obstacle that hides nothing.
    void RemoveCollectable();

protected:
    bool TakeHit(bool byPowerup, const std::vector<int>& matchColors) override;
    bool HasLayerWithColor(int color) const override { return GetLayerIndxWithColor(color) >= 0; }
    void Draw(SceneObject& picture) override;

private:
    struct Layer {
        const char* sprite;
        // The colour of the match that takes the layer; -1 for none.
        int matchColor = -1;
        // On a shelf: where the layer stands, from the shelf's middle.
        Vec2 place = {};
    };
    // The highest layer of this colour that can go; -1 for none.
    int GetLayerIndxWithColor(int color) const;
    int ChooseLayer(bool byPowerup, const std::vector<int>& matchColors) const;
    Sprite CollectableOf(const Layer& layer) const;

    // The lowest first.
    std::vector<Layer> layers;
    bool hasCollectable = true;
};

}  // namespace brisklane
