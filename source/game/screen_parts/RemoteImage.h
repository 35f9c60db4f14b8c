#pragma once

#include <string>

#include "engine/core/WeakRef.h"
#include "engine/scene/Forward.h"

namespace brisklane {

// Downloads an image from the remote content and shows it. Leaves `image` as it is until the download has finished, or
// if it fails.
void ShowRemoteImage(std::string key, engine::WeakRef<engine::Image> image);

}  // namespace brisklane
