#pragma once

#include <string>
#include <vector>

#include "board/BoardTypes.h"
#include "game/TargetType.h"

namespace brisklane {

// A layer of a special piece. Only the top layer is visible.
struct SpecialLayer {
    const char* sprite = "";
    // A template in effects/shards for the debris of this layer.
    const char* shards = nullptr;
    const char* sound = "";
    // How this layer moves after a hit on the layer above: a clip in content/clips/pieces.xml.
    const char* reaction = "";
    // For coloured kinds: the colour of the match that removes the layer. The layer shows a piece of this colour
    // inside.
    int matchColor = -1;
};

// The scale of the piece inside a coloured layer, relative to the layer.
constexpr float insideScale = 0.62f;

// The description of a special piece (see `SpecialItemPrefabs`). Each piece on the board has its own copy, which loses
// its layers one by one.
struct SpecialItemPrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    SpecialItemType type = SpecialItemType::SingleStage;
    // From the lowest to the highest.
    std::vector<SpecialLayer> layers;
    // True if the hit that uncovers the last layer also removes it.
    bool collectOnReveal = false;
    // False for hidden kinds that turn out to be empty.
    bool hasCollectable = true;
    // The last layer, after it was removed. Its image flies to the goal.
    SpecialLayer collected = {};

    // -1 if no layer is left.
    int TopLayer() const { return static_cast<int>(layers.size()) - 1; }
    // The index of the highest layer with this colour, or -1.
    int GetLayerIndxWithColor(int color) const;
    // The index of the layer that a match of this colour removes, or -1.
    int LayerHitByMatch(int color) const;
    bool OffersCollectable() const { return layers.empty() && hasCollectable; }
};

const std::vector<SpecialItemPrefab>& SpecialItemPrefabs();

// The properties of a type of special pieces: one row of the table in SpecialItemPrefab.cpp.
struct SpecialItemKind {
    SpecialItemType type = SpecialItemType::SingleStage;
    TargetType goal = TargetType::NONE;
    bool byPowerupOnly = false;
    // True if a match only removes a layer of its own colour.
    bool isColored = false;
};
const SpecialItemKind& KindOf(SpecialItemType type);

}  // namespace brisklane
