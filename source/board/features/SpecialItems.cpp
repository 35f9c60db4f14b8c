#include "board/features/SpecialItems.h"

namespace brisklane {

// Special pieces have one layer, which every hit takes.
void SpecialItems::CreateSpecialItem(Item& item, int prefabIndx, int startAtLayer) {
    item.siInst = std::make_unique<SpecialItemPrefab>();
    item.siInst->prefabIndx = prefabIndx;
    item.siInst->layer = startAtLayer;
}
TargetType SpecialItems::GetSpecialTargetType(const Item&) const { return TargetType::SI_SINGLESTAGE; }
SpecialItems::HitResult SpecialItems::ProcessSpecialItemHit(Item&, bool, int) { return {true, true}; }
void SpecialItems::UpdateColorChangerLayers(Item&, bool, bool) {}
void SpecialItems::AddPlusN(Item& item, int plusNIndx) {
    constexpr int gain = 5;
    item.plusNIndx = plusNIndx;
    item.plusNVal = gain;
}
void SpecialItems::RemovePlusNOverlay(Item& item) { item.plusNIndx = -1; }

}  // namespace brisklane
