#pragma once

#include <string>
#include <string_view>

#include "engine/core/Guid.h"

namespace server {

using engine::NewSecret;

// Returns a hash of 64 hexadecimal digits. Store only hashes of secrets, so that the database doesn't reveal them.
std::string Digest(std::string_view text);

}  // namespace server
