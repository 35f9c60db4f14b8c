#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

enum class AreaLook { Current, Finished };

// A small picture of an area, as the player has left it or as it will be when it is complete. Its object needs a
// `Mask`.
class AreaPreview : public Component {
public:
    void Show(std::string areaName, AreaLook look = AreaLook::Current);

private:
    Routine Load(std::string areaName, AreaLook look);

    WeakRef<SceneObject> view;
};
BOOST_DESCRIBE_STRUCT(AreaPreview, (Component), ())

}  // namespace brisklane
