#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

// Lets a part of a decoration spring out of the ground.
class DecorativeController : public engine::Component {
public:
    // Unseen until `delay` seconds are over.
    void Activate(float delay);
};
BOOST_DESCRIBE_STRUCT(DecorativeController, (engine::Component), ())

}  // namespace brisklane
