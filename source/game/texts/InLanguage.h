#pragma once

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "game/texts/LanguageManager.h"

namespace brisklane {

// Returns the entry in the player's language, or the English one. `nullptr` if both are missing:
//
//     if (const auto* title = InLanguage(data.Titles, &LangStringList::Language)) label->text = title->Text;
template <class Entry>
const Entry* InLanguage(const std::vector<Entry>& entries, std::string Entry::*language) {
    auto found = std::ranges::find(entries, LanguageManager::Instance().CurrentLanguage(), language);
    if (found == entries.end()) found = std::ranges::find(entries, "English", language);
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace brisklane
