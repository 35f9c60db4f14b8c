#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/texts/LanguagesData.h"

namespace brisklane {

// The texts that the game was built with, in English, by their ids; all languages have the same ids.
std::unordered_map<std::string, std::string> BuiltInTexts();

// What players would not get of texts that come after a release, or get broken: texts in a language that the game
// doesn't speak, and those that want other values than the game fills into them.
std::vector<std::string> FindTextFaults(const LanguagesData& given);

}  // namespace brisklane
