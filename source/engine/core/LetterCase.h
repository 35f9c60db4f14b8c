#pragma once

#include <string>

namespace engine {

// For texts in UTF-8. Also changes the accented letters of Western Europe, such as "Ö".
std::string ToLowerCase(std::string text);
std::string ToUpperCase(std::string text);

}  // namespace engine
