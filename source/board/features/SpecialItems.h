#pragma once

#include "board/features/SpecialItemPrefab.h"
#include "board/pieces/Item.h"

namespace brisklane {

// Pieces with layers, pieces that change their colour, and the overlays with extra moves or seconds.
class SpecialItems {
public:
    explicit SpecialItems(LevelManager& level) : level(level) {}

    // Makes the piece a special one of the list of SpecialItemPrefabs, without the layers above `startAtLayer`. One
    // that changes its colour begins with `startAtClr`, if the level has it.
    void CreateSpecialItem(Item& item, int prefabIndx, int startAtLayer, int startAtClr = 0);
    struct HitResult {
        bool bTookHit = false;
        // No layer is left.
        bool destroy = true;
    };
    HitResult ProcessSpecialItemHit(Item& item, bool byPowerup, int matchClr);
    // A piece that changes its colour takes the next one: once for every operation of the player.
    void UpdateColorChangerLayers(Item& item, bool bChangeClr, bool bInstant = false);

    // Puts extra moves or seconds on a piece: the value of this index.
    void AddPlusN(Item& item, int plusNIndx);
    void RemovePlusNOverlay(Item& item);
    // Takes the extra moves or seconds off the piece, to where they are counted; answers how many they are.
    int CollectPlusN(Item& item);

    // Makes the pictures of what the piece carries, where they are missing.
    void Show(Item& item);

private:
    void RemoveLayer(Item& item, int layer, bool withEffect);
    void ShowTopLayer(Item& item, float fadeTime = 0);

    LevelManager& level;
};

}  // namespace brisklane
