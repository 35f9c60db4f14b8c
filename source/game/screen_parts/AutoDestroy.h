#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

// Ends its object by itself: for effects that nobody looks after.
class AutoDestroy : public engine::Component {
public:
    float inSecs = 1;  // of game time

    void Start() override;
    void Update() override;

private:
    double end = 0;
};
BOOST_DESCRIBE_STRUCT(AutoDestroy, (engine::Component), (inSecs))

}  // namespace brisklane
