#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

using namespace engine;

// Fireworks all over its rectangle for as long as it is shown.
class FireworksSystem : public Component {
public:
    Template fireWorkPrefab;  // with a picture below it and the clip "Fireworks"
    float fireworkEveryXSecond = 0.3f;
    std::vector<Color> colorsList;  // any colour when empty

    void Enabled() override;
    void Disabled() override;

private:
    Routine LightThem();
    void LightOne();
};
BOOST_DESCRIBE_STRUCT(FireworksSystem, (Component), (fireWorkPrefab, fireworkEveryXSecond, colorsList))

}  // namespace brisklane
