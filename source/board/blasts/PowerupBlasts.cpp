#include "board/blasts/PowerupBlasts.h"

namespace brisklane {

// Power-ups do not blast yet: they only go.
bool PowerupBlasts::IsDestroyedByNearbyExplosion(const Item& item) const {
    return item.currentType != ItemsTypes::INGREDIENT;
}
std::vector<Square*> PowerupBlasts::DestroyHorizontal(Item&, int, bool, eBlastType) { return {}; }
std::vector<Square*> PowerupBlasts::DestroyVertical(Item&, int, bool, eBlastType) { return {}; }
void PowerupBlasts::DestroyExplosive(Item&, eBlastType) {}
void PowerupBlasts::DestroyTNT(Item&) {}
void PowerupBlasts::DestroyPropeller(Item&, eBlastType) {}
Routine PowerupBlasts::DetonateRainbow(Item&) { co_return; }
void PowerupBlasts::PowerupReflection(Item&, Square*, eBlastType) {}
void PowerupBlasts::ClearBlastParams(Item& item) { item.blastDelay = item.blastDislodgePeriod = 0; }

}  // namespace brisklane
