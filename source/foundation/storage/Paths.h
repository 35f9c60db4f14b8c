#pragma once

#include <span>
#include <string>
#include <string_view>

namespace brisklane {

// Texts from anywhere made into names of files.
class Paths {
public:
    // "a/b" becomes "a_b".
    static std::string Filename(std::string_view name);
    // Parts with single slashes between them; a backslash counts as a slash.
    static std::string Join(std::span<const std::string> parts);
    static std::string Join(std::initializer_list<std::string> parts) { return Join(std::span(parts)); }
};

}  // namespace brisklane
