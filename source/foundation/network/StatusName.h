#pragma once

#include <string>

namespace brisklane {

// Returns "NotFound" for 404, for example. If a status has no name, returns its number.
std::string StatusName(int status);

}  // namespace brisklane
