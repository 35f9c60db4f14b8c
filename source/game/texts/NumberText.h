#pragma once

#include <string>

namespace brisklane {

// Formats a number for the player's language: "150,000", "150.000" or "150 000".
std::string NumberText(double number, int decimals = 0);

}  // namespace brisklane
