#pragma once

namespace brisklane {

// Whether this program was built for developers.
bool IsDebugBuild();

}  // namespace brisklane
