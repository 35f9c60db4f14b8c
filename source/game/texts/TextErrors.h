#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/texts/LanguagesData.h"

namespace brisklane {

// Returns the English texts that the game was built with, by their ids. All languages have the same ids.
std::unordered_map<std::string, std::string> BuiltInTexts();

// Returns errors in texts that are about to be published: languages that the game doesn't support, and texts with other
// placeholders than the built-in text. New texts are compared with the English text in `given`.
std::vector<std::string> FindTextErrors(const LanguagesData& given);

}  // namespace brisklane
