#pragma once

#include <string>

#include "game/popups/PopupData.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

// An empty id keeps the template's text.
inline void SetText(TextBrisklane& text, std::string id) {
    if (!id.empty()) text.SetStringId(std::move(id));
}

// Puts a caller's number or text in place of "{0}".
inline void FillIn(TextBrisklane& text, const PopupValue& argument) {
    if (const auto* number = argument.As<int>())
        text.LoadFormattedString(*number);
    else if (const auto* large = argument.As<std::int64_t>())
        text.LoadFormattedString(*large);
    else if (const auto* words = argument.As<std::string>())
        text.LoadFormattedString(*words);
}

}  // namespace brisklane
