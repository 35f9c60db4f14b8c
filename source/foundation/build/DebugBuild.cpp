#include "foundation/build/DebugBuild.h"

namespace brisklane {

bool IsDebugBuild() { return DEBUG_BUILD; }  // said by CMakeLists.txt

}  // namespace brisklane
