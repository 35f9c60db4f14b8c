#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace services {

// Seconds since 1970 on the clock that the game knows.
std::int64_t Now();

// A text that nobody can guess.
std::string NewSecret();
// What is kept of a secret, so that the database gives none away; 64 hexadecimal digits.
std::string Digest(std::string_view text);

}  // namespace services
