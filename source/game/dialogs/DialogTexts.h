#pragma once

#include <string>

#include "game/popups/PopupData.h"

namespace brisklane {

class TextBrisklane;

// Text ids of a dialog; an empty one keeps the template's text.
struct DialogTexts {
    std::string title, message, button;
    PopupValue argument = {};  // a number or a text in place of the message's "{0}"
};

void SetText(TextBrisklane& text, std::string id);
void FillIn(TextBrisklane& text, const PopupValue& argument);

}  // namespace brisklane
