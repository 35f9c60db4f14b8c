#include "foundation/build/DebugBuild.h"

namespace brisklane {

bool IsDebugBuild() { return DEBUG_BUILD; }  // set in CMakeLists.txt

}  // namespace brisklane
