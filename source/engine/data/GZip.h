#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Can be called on any thread.
class GZip {
public:
    // Returns a complete gzip stream. Levels are from 1, the fastest, to 9, the smallest.
    static std::string CompressBytes(std::string_view bytes, int level = 6);
    // Decompresses gzip or zlib data. Returns `nullopt` if the result would exceed `most` bytes. Throws a
    // FormatException if the data is damaged.
    static std::optional<std::string> DecompressBytes(std::string_view compressed, std::size_t most);
};

}  // namespace engine
