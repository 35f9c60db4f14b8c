#pragma once

#include "engine/scene/ComponentType.h"

namespace engine {

// Stands beside a canvas that covers everything while it is shown: hears the back key before all that lies below it.
class BackKey : public Component {
public:
    NamedCall press;  // none: the key does nothing

    // As part of the input.
    static void Read();
};
BOOST_DESCRIBE_STRUCT(BackKey, (Component), (press))

}  // namespace engine
