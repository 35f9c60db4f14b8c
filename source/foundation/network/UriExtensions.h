#pragma once

#include <optional>
#include <string>

namespace brisklane {

class UriExtensions {
public:
    // Resolves a relative reference like a link (RFC 3986). "/path" replaces the whole path of the base. "path"
    // replaces everything after its last slash. Throws FormatException if `path` isn't relative or `baseURI` isn't
    // absolute.
    static std::string RelativeFromPath(const std::string& baseURI, const std::string& path);
    static std::string EscapeDataString(const std::string& text);
    // Keeps plus signs.
    static std::string UnescapeDataString(const std::string& text);
    // Returns a value in the query of an address, still escaped.
    static std::optional<std::string> QueryValue(const std::string& uri, const std::string& key);
};

}  // namespace brisklane
