#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Lives as long as its clip, which ends with the call "AnimComplete".
class FeedbackItem : public engine::Component {
public:
    void AnimComplete() { Object().Destroy(); }
};
BOOST_DESCRIBE_STRUCT(FeedbackItem, (engine::Component), (AnimComplete))

DESCRIBE_COMPONENT(FeedbackItem);

}  // namespace brisklane
