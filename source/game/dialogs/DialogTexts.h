#pragma once

#include <string>

#include "game/popups/PopupData.h"

namespace brisklane {

class TextBrisklane;

// The text ids of a dialog. If an id is empty, the dialog keeps the text of its template.
struct DialogTexts {
    std::string title, message, button;
    PopupValue argument = {};  // a number or string for the "{0}" in the message
};

void SetText(TextBrisklane& text, std::string id);
void FillIn(TextBrisklane& text, const PopupValue& argument);

}  // namespace brisklane
