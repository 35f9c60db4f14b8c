#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace brisklane {

// Lives as long as its clip, which ends with the call "AnimComplete".
class FeedbackItem : public engine::Component {
public:
    void AnimComplete() { Object().Destroy(); }
};
BOOST_DESCRIBE_STRUCT(FeedbackItem, (engine::Component), (AnimComplete))

}  // namespace brisklane
