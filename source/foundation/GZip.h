#pragma once

#include <string>
#include <string_view>

namespace brisklane {

class GZip {
public:
    // A whole gzip stream; any thread.
    static std::string CompressBytes(std::string_view bytes);
};

}  // namespace brisklane
