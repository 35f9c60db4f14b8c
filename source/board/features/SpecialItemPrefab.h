#pragma once

#include <string>
#include <vector>

#include "board/BoardTypes.h"
#include "game/TargetType.h"

namespace brisklane {

// What a special piece hides behind, one over the other; only the top one is seen.
struct SpecialLayer {
    const char* sprite = "";
    // What the layer breaks into, a template of effects/shards.
    const char* shards = nullptr;
    const char* sound = "";
    // How the layer answers the hit that took the one over it: a clip of content/clips/pieces.
    const char* answer = "";
    // Coloured kinds: the colour of the match that takes the layer. It shows a piece of this colour inside.
    int matchColor = -1;
};

// A special piece: first as the list of SpecialItemPrefabs describes it, then as it stands on the board.
struct SpecialItemPrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    SpecialItemType type = SpecialItemType::SingleStage;
    // The lowest first.
    std::vector<SpecialLayer> layers;
    // The hit that uncovers the last layer also takes that layer.
    bool collectOnReveal = false;
    // Hidden kinds may turn out to be empty.
    bool hasCollectable = true;
    // The last layer once it has gone, for its way to the goal.
    SpecialLayer collected = {};

    // Place of the top layer; -1 when none is left.
    int TopLayer() const { return static_cast<int>(layers.size()) - 1; }
    // The highest layer of this colour, or -1.
    int GetLayerIndxWithColor(int color) const;
    // The layer that a match of a colour takes; -1 for none.
    int LayerHitByMatch(int color) const;
    // Whether what is left of it counts for a goal.
    bool OffersCollectable() const { return layers.empty() && hasCollectable; }
};

const std::vector<SpecialItemPrefab>& SpecialItemPrefabs();

// What all special pieces of a type have in common: one row of the table in SpecialItemPrefab.cpp.
struct SpecialItemKind {
    SpecialItemType type = SpecialItemType::SingleStage;
    TargetType goal = TargetType::NONE;
    // Matches do nothing to it.
    bool byPowerupOnly = false;
    // A match takes a layer of its own colour.
    bool isColored = false;
};
const SpecialItemKind& KindOf(SpecialItemType type);

}  // namespace brisklane
