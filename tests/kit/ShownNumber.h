#pragma once

#include <cstdlib>
#include <string>

namespace kit {

// Returns the number in an English text: 1500 for "1,500", 0 for an empty text.
inline int ShownNumber(std::string text) {
    std::erase(text, ',');
    return std::atoi(text.c_str());
}

}  // namespace kit
