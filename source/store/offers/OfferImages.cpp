/*
 * Maps the image addresses of an offer to files and downloads those that are missing. A file that
 * exists counts as downloaded, and its content isn't looked at. HaveValidNames has to pass before
 * the other functions are used, because FileOf takes the name as it comes.
 */
#include "store/offers/OfferImages.h"

#include <algorithm>

#include "engine/data/DataFolder.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneObject.h"
#include "meta_shell/news/ImageCache.h"
#include "store/offers/OfferRules.h"

namespace brisklane::OfferImages {
namespace {

// File systems allow 255, but the file has a longer name while it is being written.
constexpr std::size_t longestName = 200;

// Empty addresses are dropped, so an offer without images counts as valid and downloaded.
std::vector<std::string> AddressesOf(const OfferConfigData& offer) {
    std::vector<std::string> urls{offer.BgImageUrl};
    if (TypeOf(offer) != eOfferType::ONE_TIME_SURFACE) urls.push_back(offer.ShopPanelImageUrl);
    std::erase(urls, std::string());
    return urls;
}

// "a/b.png" gives "b.png". Without a slash, rfind returns npos, and npos + 1 is 0, so the whole
// text is the name. An address that ends in a slash gives "", which IsFileName refuses.
std::string NameOf(const std::string& url) { return url.substr(url.rfind('/') + 1); }

std::filesystem::path FileOf(const std::string& url) { return engine::DataFolder::Root() / "Offers" / NameOf(url); }

bool IsFileName(const std::string& name) {
    // As a signed char, the bytes of non-ASCII letters could be negative and would count as
    // control characters.
    const auto isUnusable = [](unsigned char sign) { return sign < ' ' || sign == '\\'; };
    return !name.empty() && name != "." && name != ".." && name.size() <= longestName &&
           std::ranges::none_of(name, isUnusable);
}

}  // namespace

bool HaveValidNames(const OfferConfigData& offer) {
    return std::ranges::all_of(AddressesOf(offer), [](const std::string& url) { return IsFileName(NameOf(url)); });
}

bool AreDownloaded(const OfferConfigData& offer) {
    return std::ranges::all_of(AddressesOf(offer),
                               [](const std::string& url) { return std::filesystem::exists(FileOf(url)); });
}

void Fetch(const OfferConfigData& offer) {
    for (const std::string& url : AddressesOf(offer))
        if (!std::filesystem::exists(FileOf(url))) ImageCache::Load(url, FileOf(url));
}

void Show(const std::string& url, engine::Image& image,
          const std::vector<engine::WeakRef<engine::SceneObject>>& designed) {
    image.Object().SetActive(!url.empty());
    for (const engine::WeakRef<engine::SceneObject>& part : designed) part->SetActive(url.empty());
    if (!url.empty()) ImageCache::LoadImage(image, url, FileOf(url));
}

}  // namespace brisklane::OfferImages
