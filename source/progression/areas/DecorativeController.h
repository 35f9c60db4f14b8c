#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

// Makes a part of a decoration spring out of the ground.
class DecorativeController : public engine::Component {
public:
    // The part stays hidden for `delay` seconds.
    void Activate(float delay);
};
BOOST_DESCRIBE_STRUCT(DecorativeController, (engine::Component), ())

}  // namespace brisklane
