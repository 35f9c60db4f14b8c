#pragma once

#include <cstdlib>
#include <string>

namespace kit {

// The number that an English text shows: 1500 for "1,500", 0 for an empty text.
inline int ShownNumber(std::string text) {
    std::erase(text, ',');
    return std::atoi(text.c_str());
}

}  // namespace kit
