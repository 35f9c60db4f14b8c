#include "board/boosters/BoostProducts.h"

#include <algorithm>

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostProducts);

BoostProduct BoostProducts::Of(BoostType kind) {
    if (!Instance()) return {.type = kind};
    const auto& products = Instance()->boostProducts;
    const auto found = std::ranges::find(products, kind, &BoostProduct::type);
    return found == products.end() ? BoostProduct{.type = kind} : *found;
}

int BoostProducts::CountOf(BoostType kind, std::size_t place) {
    const BoostProduct product = Of(kind);
    return place < product.subItemCount.size() ? product.subItemCount[place] : 1;
}

}  // namespace brisklane
