/*
 * Puts texts and arguments into the labels of dialogs.
 */
#include "game/dialogs/DialogTexts.h"

#include "engine/core/Log.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

void SetText(TextBrisklane& text, std::string id) {
    if (!id.empty()) text.SetStringId(std::move(id));
}

// Tries the supported types in turn. An empty argument leaves the text alone without an error,
// while a value of another type is only logged.
void FillIn(TextBrisklane& text, const PopupValue& argument) {
    if (const auto* number = argument.As<int>())
        text.LoadFormattedString(*number);
    else if (const auto* large = argument.As<std::int64_t>())
        text.LoadFormattedString(*large);
    else if (const auto* words = argument.As<std::string>())
        text.LoadFormattedString(*words);
    else if (argument)
        engine::LogError("The argument of {} must be a number or a string", text.stringID);
}

}  // namespace brisklane
