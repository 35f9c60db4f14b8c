#pragma once

#include <algorithm>
#include <string>

namespace engine {

// For names and other texts that have one line to stand on: line breaks and all control characters become blanks.
inline std::string OnOneLine(std::string text) {
    constexpr char lastControl = 0x1F, erase = 0x7F;
    std::ranges::replace_if(
        text, [](char letter) { return (letter >= 0 && letter <= lastControl) || letter == erase; }, ' ');
    return text;
}

}  // namespace engine
