#pragma once

#include <string>
#include <string_view>

namespace server {

// Returns 64 random hexadecimal digits.
std::string NewSecret();
// Returns a hash of 64 hexadecimal digits. Store only hashes of secrets, so that the database doesn't reveal them.
std::string Digest(std::string_view text);

}  // namespace server
