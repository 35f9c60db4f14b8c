#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "game/texts/LanguagesData.h"

namespace brisklane {

// Returns the English texts that the game was built with, by their ids. All languages have the same ids.
std::unordered_map<std::string, std::string> BuiltInTexts();

// True if a value looks like a text id, such as "strPlay".
bool LooksLikeTextId(std::string_view value);
// Returns an error with the most similar id if there is no such text. Otherwise returns an empty string.
std::string FindUnknownText(std::string_view id);
// Like `FindUnknownText`, but for a value that may also be the text itself, such as "Bench" or "Pop-Up", or the address
// of an image.
std::string FindUnknownTextOrId(std::string_view value);

// Returns errors in texts that are about to be built or published: languages that the game doesn't support, ids that
// are given twice, and texts with other placeholders than the built-in text. New texts are compared with the English
// text in `given`. Messages begin with the id and the language, such as "strPlay.de: ".
std::vector<std::string> FindTextErrors(const LanguagesData& given);

}  // namespace brisklane
