#pragma once

#include <algorithm>
#include <string>

namespace engine {

// Replaces line breaks and other control characters with spaces.
inline std::string OnOneLine(std::string text) {
    constexpr char lastControl = 0x1F, erase = 0x7F;
    std::ranges::replace_if(
        text, [](char letter) { return (letter >= 0 && letter <= lastControl) || letter == erase; }, ' ');
    return text;
}

}  // namespace engine
