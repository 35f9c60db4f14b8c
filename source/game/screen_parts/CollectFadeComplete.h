#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

// For the animator of something that fades once it was collected: the state of the fade ends with OnStateExit, and the
// object goes.
class CollectFadeComplete : public engine::Component {
public:
    void OnStateExit();
};
BOOST_DESCRIBE_STRUCT(CollectFadeComplete, (engine::Component), (OnStateExit))

}  // namespace brisklane
