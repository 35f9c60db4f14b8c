#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/WeakRef.h"

namespace engine {

class Image;
class SceneObject;
}  // namespace engine

namespace brisklane {

struct OfferConfigData;

// Downloads the images of offers and keeps them in the folder "Offers" of the data folder. Each file is named after the
// last part of its address, so images with the same name share a file.
namespace OfferImages {

// True if all images have valid file names. Their addresses come from the network.
bool HaveValidNames(const OfferConfigData& offer);
// True if all images have been downloaded. Offers are only shown then.
bool AreDownloaded(const OfferConfigData& offer);
void Fetch(const OfferConfigData& offer);
// Shows the offer's image in place of the parts in `designed`. If `url` is empty, shows only those parts.
void Show(const std::string& url, engine::Image& image,
          const std::vector<engine::WeakRef<engine::SceneObject>>& designed);

}  // namespace OfferImages

}  // namespace brisklane
