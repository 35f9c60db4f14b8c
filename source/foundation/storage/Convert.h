#pragma once

#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

namespace brisklane {

class Convert {
public:
    static std::unique_ptr<std::istream> ToStream(std::string value);
    // These functions read from the current position to the end. They throw if that fails.
    static std::string ToBytes(std::istream& stream);
    static void Copy(std::istream& stream, const std::function<void(std::string_view)>& take);
};

}  // namespace brisklane
