/*
 * Describes SystemDialog to the engine's scene code as a component.
 */
#include "sdk/SystemDialog.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SystemDialog);

}  // namespace brisklane
