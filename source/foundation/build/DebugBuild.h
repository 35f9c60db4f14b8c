#pragma once

namespace brisklane {

// True if this program was built for developers.
bool IsDebugBuild();

}  // namespace brisklane
