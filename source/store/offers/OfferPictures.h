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

// The pictures that offers bring with them. Each is fetched once and then kept, under the name that ends its address,
// in the folder "Offers" of the data folder: offers whose pictures have the same name share one.
namespace OfferPictures {

// Whether all of them can be kept: the addresses come from the network.
bool AreNamed(const OfferConfigData& offer);
// An offer is shown only with all its pictures.
bool AreThere(const OfferConfigData& offer);
// What is not there yet.
void Fetch(const OfferConfigData& offer);
// In place of what the screen was designed with, which is hidden meanwhile; an empty address leaves that as it is.
void Show(const std::string& url, engine::Image& image,
          const std::vector<engine::WeakRef<engine::SceneObject>>& designed);

}  // namespace OfferPictures

}  // namespace brisklane
