/*
 * Looks up a booster's settings in the scene and falls back to default values, so callers get an
 * entry even if the scene has no `BoostProducts` or doesn't list the booster.
 */
#include "board/boosters/BoostProducts.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostProducts);

BoostProduct BoostProducts::Of(BoostType kind) {
    if (Instance())
        for (const BoostProduct& product : Instance()->boostProducts)
            if (product.type == kind) return product;
    return {.type = kind};
}

int BoostProducts::CountOf(BoostType kind, std::size_t place) {
    const BoostProduct product = Of(kind);
    return place < product.subItemCount.size() ? product.subItemCount[place] : 1;
}

}  // namespace brisklane
