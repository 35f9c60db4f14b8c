#pragma once

#include <string>
#include <string_view>

namespace brisklane {

class GZip {
public:
    // Returns a complete gzip stream. Can be called on any thread.
    static std::string CompressBytes(std::string_view bytes);
};

}  // namespace brisklane
