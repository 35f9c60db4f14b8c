#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

// Unpacks gzip or zlib; none when it is damaged or would grow beyond `most` bytes.
std::optional<std::string> Unpack(std::string_view packed, std::size_t most);

}  // namespace server
