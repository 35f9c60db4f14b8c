#include "meta_shell/help/HelpTopicPanel.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(HelpTopicPanel);

}  // namespace brisklane
