#pragma once

#include <string>
#include <vector>

#include "board/BoardTypes.h"

namespace brisklane {

// What a special piece hides behind, one over the other; only the top one is seen.
struct SpecialLayer {
    const char* sprite = "";
    // What it breaks into, a template of effects/shards.
    const char* shards = nullptr;
    const char* sound = "";
    // How it answers the hit that took the layer over it: a clip of content/clips/pieces.
    const char* answer = "";
    // Coloured kinds: the match that takes it. The layer shows a piece of this colour inside.
    int matchColor = -1;
};

// A special piece: first as the list of SpecialItemPrefabs describes it, then as it stands on the board.
struct SpecialItemPrefab {
    SpecialItemType type = SpecialItemType::SingleStage;
    // The lowest first.
    std::vector<SpecialLayer> layers;
    // The hit that uncovers the last layer takes that as well.
    bool collectOnReveal = false;
    // Hidden kinds may turn out to be empty.
    bool hasCollectable = true;
    int prefabIndx = 0;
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

// Level texts name them by their place in this list.
const std::vector<SpecialItemPrefab>& SpecialItemPrefabs();

// Only power-ups hit it.
bool IsPowerupOnly(SpecialItemType kind);
bool IsColored(SpecialItemType kind);

}  // namespace brisklane
