#pragma once

#include <string>
#include <string_view>

namespace server {

// A text that nobody can guess.
std::string NewSecret();
// What is kept of a secret, so that the database gives none away; 64 hexadecimal digits.
std::string Digest(std::string_view text);

}  // namespace server
