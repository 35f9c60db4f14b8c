#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

// Decompresses gzip or zlib data. Returns `nullopt` if the data is damaged, or if the result would exceed `most` bytes.
std::optional<std::string> Unpack(std::string_view packed, std::size_t most);

}  // namespace server
