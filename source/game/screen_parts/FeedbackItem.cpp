#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Destroys its object when the object's animation clip calls "AnimComplete".
class FeedbackItem : public engine::Component {
public:
    void AnimComplete() { Object().Destroy(); }
};
BOOST_DESCRIBE_STRUCT(FeedbackItem, (engine::Component), (AnimComplete))

DESCRIBE_COMPONENT(FeedbackItem);

}  // namespace brisklane
