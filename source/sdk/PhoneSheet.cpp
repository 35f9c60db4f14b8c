/*
 * Contains only the component macro, because the class has no methods of its own.
 */
#include "sdk/PhoneSheet.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(PhoneSheet);

}  // namespace brisklane
