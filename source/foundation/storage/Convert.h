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
    // These read from where the stream stands to its end and throw when reading fails.
    static std::string ToBytes(std::istream& stream);
    static void Copy(std::istream& stream, const std::function<void(std::string_view)>& take);
};

}  // namespace brisklane
