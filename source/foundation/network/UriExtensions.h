#pragma once

#include <string>

namespace brisklane {

class UriExtensions {
public:
    // Resolves a relative reference as links are (RFC 3986): "/path" replaces the whole path of the base, "path" what
    // stands behind its last slash. FormatException for anything else than a relative reference to an absolute address.
    static std::string RelativeFromPath(const std::string& baseURI, const std::string& path);
    // Writes a text so that it can stand as one part of a path or as a value in a query, whatever it holds.
    static std::string EscapeDataString(const std::string& text);
    // A plus sign stays one.
    static std::string UnescapeDataString(const std::string& text);
};

}  // namespace brisklane
