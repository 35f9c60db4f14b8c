/*
 * Keeps an obstacle's layers as a stack, lowest first, and takes them off when hits arrive. The
 * constructor builds the stack from the prefab and the level text. TakeHit asks ChooseLayer for an
 * index, erases that layer, releases its contents and redraws what is left. The order of `layers`
 * matters throughout, because the last element is the top one.
 */
#include "board/objects/LayeredObstacle.h"

#include "board/LevelManager.h"
#include "board/goals/GoalKinds.h"
#include "board/panel/GoalIcon.h"
#include "board/pieces/AddSprite.h"
#include "board/pieces/DrawOrder.h"

namespace brisklane {

// The positions of the layers on a shelf, relative to its middle, starting with the lowest layer.
constexpr Vec2 squareShelf[] = {{-0.5f, -0.42f}, {0.5f, -0.42f}, {-0.5f, 0.52f}, {0.5f, 0.52f}};
constexpr Vec2 tallShelf[] = {{0, -1.1f}, {0, 0.03f}, {0, 1.16f}};
constexpr float clrChangePeriod = 1;
constexpr float jarScale = 0.46f;
constexpr float fruitScale = 0.3f;
constexpr float largeFruitScale = 0.62f;
constexpr Vec2 fruitPlace{0, -0.1f};
// Images that fly from an obstacle with layers left are smaller. Otherwise, a locked crate would look open.
constexpr float besideLayersScale = 0.5f;

LayeredObstacle::LayeredObstacle(LevelManager& level, const ObstaclePrefab& prefab, const LargeObstacleText& text,
                                 std::vector<Square*> squares)
    : LargeObstacle(level, prefab, std::move(squares)) {
    const std::vector<int> colors = level.GetProbableColors();
    int most = static_cast<int>(prefab.layers.size());
    // There can't be more layers than colours, because each layer has its own.
    if (KindOf(type).isColored && type != ObstacleType::ColorChanging && !colors.empty())
        most = std::min(most, static_cast<int>(colors.size()));
    // `startStage` is the index of the top layer, hence the + 1: stage 2 gives three layers, or
    // only two if the limit above has lowered `most` to two colours. The clamp needs `most` to be
    // at least 1, so a prefab must have a layer.
    const int count = std::clamp(text.startStage, 0, most - 1) + 1;
    for (int index = 0; index < count; ++index) {
        Layer& layer = layers.emplace_back(Layer{.sprite = prefab.layers[index]});
        if (KindOf(type).isColored) layer.matchColor = colors.empty() ? 0 : colors[index % colors.size()];
        // `tallShelf` has three places and `squareShelf` four, so a prefab with a shelf can't have
        // more layers than that.
        if (prefab.shelf) layer.place = prefab.colSpan == 1 ? tallShelf[index] : squareShelf[index];
    }
    if (type != ObstacleType::ColorChanging) return;
    for (Layer& layer : layers) layer.matchColor = text.startAtClr;
    if (std::ranges::count(colors, text.startAtClr) == 0) UpdateColorChangerLayers();
}

void LayeredObstacle::UpdateColorChangerLayers() {
    const std::vector<int> colors = level.GetProbableColors();
    if (type != ObstacleType::ColorChanging || colors.empty() || layers.empty()) return;
    // This search needs the colours in ascending order. With {1, 3, 4}, colour 3 becomes 4, and 4
    // wraps round to 1. A colour that the level lacks, such as 2, becomes 3, which the constructor
    // relies on.
    const auto next = std::ranges::upper_bound(colors, layers.back().matchColor);
    for (Layer& layer : layers) layer.matchColor = next == colors.end() ? colors.front() : *next;
    Redraw(clrChangePeriod);
}

void LayeredObstacle::RemoveCollectable() { hasCollectable = false; }

int LayeredObstacle::GetLayerIndxWithColor(int color) const {
    const int top = LayersLeft() - 1;
    if (prefab.bOrderedCollection) return layers.back().matchColor == color ? top : -1;
    // Searches from the top, so if two layers have the same colour, the higher one goes first.
    int layer = top;
    while (layer >= 0 && layers[layer].matchColor != color) --layer;
    return layer;
}

int LayeredObstacle::ChooseLayer(bool byPowerup, const std::vector<int>& matchColors) const {
    const int top = LayersLeft() - 1;
    if (!KindOf(type).isColored) return top;
    for (const int color : matchColors)
        if (const int layer = GetLayerIndxWithColor(color); layer >= 0) return layer;
    // A power-up that finds no matching colour takes the top layer, while a match has no effect
    // then.
    return byPowerup ? top : -1;
}

bool LayeredObstacle::TakeHit(bool byPowerup, const std::vector<int>& matchColors) {
    int index = ChooseLayer(byPowerup, matchColors);
    if (index < 0) return false;
    // The hit that removes the last cover also removes the object below it.
    if (KindOf(type).isMultiStage && layers.size() == 2) {
        layers.erase(layers.begin() + index);
        // One layer is left after this erase, and it goes with the same hit. A bath under three
        // hedges thus takes three hits: four layers become three, then two, then none.
        index = 0;
    }
    const Layer gone = layers[index];
    layers.erase(layers.begin() + index);
    // A multi-stage obstacle counts once, when nothing is left of it; the others count for each
    // layer.
    const bool countsForGoal = (!KindOf(type).isMultiStage || layers.empty()) && hasCollectable;
    Release(countsForGoal, CollectableOf(gone), index, Middle() + gone.place, gone.matchColor, FlyingScaleOf(gone));
    Redraw();
    return true;
}

Sprite LayeredObstacle::CollectableOf(const Layer& layer) const {
    if (layer.matchColor >= 0) return GetTargetSprite(GetItemTarget(layer.matchColor));
    return prefab.collectable;
}

float LayeredObstacle::FlyingScaleOf(const Layer& gone) const {
    if (gone.matchColor >= 0) return prefab.shelf ? fruitScale : largeFruitScale;
    // TakeHit calls this after erasing the layer, so an empty stack means that `gone` was the last
    // one.
    return layers.empty() ? 1 : besideLayersScale;
}

void LayeredObstacle::Draw(SceneObject& image) {
    if (layers.empty()) return;
    if (prefab.shelf) {
        AddSprite(image, prefab.shelf, orderObstacle);
        for (const Layer& layer : layers) {
            AddSprite(image, layer.sprite, orderObstacle + 1, layer.place, jarScale);
            AddSprite(image, GetTargetSprite(GetItemTarget(layer.matchColor)), orderObstacle + 2,
                      layer.place + fruitPlace, fruitScale);
        }
        return;
    }
    const Layer& top = layers.back();
    AddSprite(image, top.sprite, orderObstacle);
    if (top.matchColor >= 0)
        AddSprite(image, GetTargetSprite(GetItemTarget(top.matchColor)), orderObstacle + 1, fruitPlace,
                  largeFruitScale);
    if (KindOf(type).byPowerupOnly) AddSprite(image, "board/power_only", orderObstacle + 2, {0.8f, -0.75f});
}

}  // namespace brisklane
