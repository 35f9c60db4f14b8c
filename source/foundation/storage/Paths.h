#pragma once

#include <span>
#include <string>
#include <string_view>

namespace brisklane {

class Paths {
public:
    // Returns a valid file name: "a/b" becomes "a_b".
    static std::string Filename(std::string_view name);
    // Joins the parts with single slashes. Backslashes count as slashes.
    static std::string Join(std::span<const std::string> parts);
    static std::string Join(std::initializer_list<std::string> parts) { return Join(std::span(parts)); }
};

}  // namespace brisklane
