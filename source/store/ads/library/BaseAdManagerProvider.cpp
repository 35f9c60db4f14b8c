/*
 * Gives providers without banners a `LoadBanner` that finishes at once with an error.
 */
#include "store/ads/library/BaseAdManagerProvider.h"

namespace brisklane {

Task<std::optional<AdError>> BaseAdManagerProvider::LoadBanner(const std::string&, const BannerSize&, BannerPosition) {
    return FinishedTask(std::optional(AdError{0, "This provider has no banners"}));
}

}  // namespace brisklane
