#pragma once

#include <set>
#include <string>

namespace brisklane {

// Returns the beginnings of a text's placeholders, such as "{0" for "{0:apple|apples}". All translations of a text need
// the same ones.
inline std::set<std::string> PlaceholdersIn(const std::string& text) {
    std::set<std::string> found;
    for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1))
        found.insert(text.substr(open, text.find_first_of(":}", open) - open));
    return found;
}

}  // namespace brisklane
