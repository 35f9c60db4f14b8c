#pragma once

namespace brisklane {

// Tells that supplies come from levels, and leads to the next one.
void OpenSuppliesNeeded();

}  // namespace brisklane
