#include "game/screen_parts/FeedbackItem.h"

#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(FeedbackItem);

}  // namespace brisklane
