#pragma once

#include <algorithm>
#include <string>

namespace engine {

// Replaces line breaks and other control characters with spaces.
inline std::string OnOneLine(std::string text) {
    constexpr unsigned char erase = 0x7F;
    std::ranges::replace_if(
        text, [](unsigned char letter) { return letter < ' ' || letter == erase; }, ' ');
    return text;
}

}  // namespace engine
