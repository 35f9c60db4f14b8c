#pragma once

#include <string>

#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Shows a picture of the remote content on an image, which stays as it is until the picture is there, and for good
// where there is none.
void ShowRemotePicture(std::string key, engine::WeakRef<engine::Image> image);

// The same for the image of its own object, which is empty before.
class RemotePicture : public engine::Component {
public:
    std::string key;
    void Start() override;
};
BOOST_DESCRIBE_STRUCT(RemotePicture, (engine::Component), (key))

}  // namespace brisklane
