#pragma once

#include <string>

namespace engine {

// Of a text in UTF-8: also the marked letters of Western Europe, such as "Ö".
std::string InLowerCase(std::string text);
std::string InUpperCase(std::string text);

}  // namespace engine
