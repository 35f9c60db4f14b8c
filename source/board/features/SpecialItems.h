#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

class LevelManager;

// The layers of one special piece.
class SpecialItemPrefab {
public:
    SpecialItemType type = SpecialItemType::SingleStage;
    int prefabIndx = 0;
    // The top layer that stands; -1 when none is left.
    int layer = 0;
    int moveIDLastHit = -1;
    int comboIDLastHit = -1;
    void ClearLastHitMoveID() { moveIDLastHit = -1; }
};

// Pieces with layers, pieces and blocks that change their colour, and the overlays with extra moves or seconds.
class SpecialItems {
public:
    explicit SpecialItems(LevelManager& level) : level(level) {}

    void CreateSpecialItem(Item& item, int prefabIndx, int startAtLayer);
    TargetType GetSpecialTargetType(const Item& item) const;
    struct HitResult {
        bool bTookHit = false;
        // No layer is left.
        bool destroy = true;
    };
    HitResult ProcessSpecialItemHit(Item& item, bool byPowerup, int matchClr);
    // Once for every operation of the player.
    void UpdateColorChangerLayers(Item& item, bool bChangeClr, bool bInstant = false);

    // Puts extra moves or seconds on a piece: the value of this index.
    void AddPlusN(Item& item, int plusNIndx);
    void RemovePlusNOverlay(Item& item);

private:
    LevelManager& level;
};

}  // namespace brisklane
