#include "board/boosters/BoostProducts.h"

#include <algorithm>

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostProducts);

int BoostProducts::CountOf(BoostType kind, std::size_t place) {
    if (!Instance()) return 1;
    const auto& products = Instance()->boostProducts;
    const auto found = std::ranges::find(products, kind, &BoostProduct::type);
    return found == products.end() || place >= found->subItemCount.size() ? 1 : found->subItemCount[place];
}

}  // namespace brisklane
