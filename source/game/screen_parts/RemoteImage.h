#pragma once

#include <string>

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Downloads an image from the remote content and shows it. Leaves `image` as it is until the download has finished, or
// if it fails.
void ShowRemoteImage(std::string key, engine::WeakRef<engine::Image> image);

// Downloads an image and shows it on its own object, which is empty until then.
class RemoteImage : public engine::Component {
public:
    std::string key;
    void Start() override;
};
BOOST_DESCRIBE_STRUCT(RemoteImage, (engine::Component), (key))

}  // namespace brisklane
