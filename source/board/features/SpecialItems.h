#pragma once

#include "board/features/SpecialItemPrefab.h"
#include "board/pieces/Item.h"

namespace brisklane {

// Pieces with layers, pieces that change their colour, and extra moves or seconds on pieces.
class SpecialItems {
public:
    explicit SpecialItems(LevelManager& level) : level(level) {}

    // Turns a piece into the special piece with this number, without the layers above `startAtLayer`. If the piece
    // changes its colour, it starts with `startAtClr`, or with the next colour that the level generates.
    void CreateSpecialItem(Item& item, int prefabIndx, int startAtLayer, int startAtClr = 0);
    struct HitResult {
        bool bTookHit = false;
        // True if no layer is left.
        bool destroy = true;
    };
    HitResult ProcessSpecialItemHit(Item& item, bool byPowerup, int matchClr);
    // Gives a colour-changing piece its next colour. Call this once for each operation of the player.
    void UpdateColorChangerLayers(Item& item, bool bChangeClr, bool bInstant = false);

    // Puts extra moves or seconds on a piece. `plusNIndx` is an index into `plusNVals`.
    void AddPlusN(Item& item, int plusNIndx);
    void RemovePlusNOverlay(Item& item);
    // Removes the extra moves or seconds from a piece, and returns their number.
    int CollectPlusN(Item& item);

    void Show(Item& item);

private:
    void RemoveLayer(Item& item, int layer, bool withEffect);
    void ShowTopLayer(Item& item, float fadeTime = 0);

    LevelManager& level;
};

}  // namespace brisklane
