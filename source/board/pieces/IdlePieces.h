#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// While the player thinks, a piece stirs now and then.
class IdlePieces : public Component {
public:
    // Seconds from one to the next.
    float pause = 0.8f;

    void Update() override;

private:
    float waited = 0;
};
BOOST_DESCRIBE_STRUCT(IdlePieces, (Component), (pause))

}  // namespace brisklane
