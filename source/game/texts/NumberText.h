#pragma once

#include <string>

namespace brisklane {

// A number as the player's language writes it: "150,000", "150.000" or "150 000".
std::string NumberText(double number, int decimals = 0);

}  // namespace brisklane
