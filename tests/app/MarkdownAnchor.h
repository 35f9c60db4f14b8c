#pragma once

#include <cctype>
#include <string>

namespace kit {

// Returns the anchor of a heading, as code hosts create it for links.
inline std::string AnchorOf(const std::string& heading) {
    std::string anchor;
    for (const unsigned char letter : heading)
        if (letter == ' ')
            anchor += '-';
        else if (std::isalnum(letter) || letter == '-' || letter == '_')
            anchor += static_cast<char>(std::tolower(letter));
    return anchor;
}

}  // namespace kit
