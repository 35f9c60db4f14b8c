#pragma once

namespace brisklane {

bool IsDebugBuild();

}  // namespace brisklane
