/*
 * Fetches the text of `stringID` from the LanguageManager into the label. `LoadText` writes plain
 * texts, while `LoadFormatted` fills in values and sets a flag that stops `LoadText` from blanking
 * the result later. A new id resets the flag. Both first ask `CanTranslate`, which shows the bare
 * id instead if no texts are loaded.
 */
#include "game/texts/TextBrisklane.h"

#include "engine/core/Log.h"
#include "engine/scene/Describe.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(TextBrisklane);

void TextBrisklane::SetStringId(std::string id) {
    stringID = std::move(id);
    formattedStringLoaded = false;
    LoadText();
}

// Looked up on first use, so `SetStringId` works before `Wake`.
Label& TextBrisklane::TextObj() {
    if (!textObj) textObj = Object().Get<Label>();
    return *textObj;
}

void TextBrisklane::LoadText() {
    if (stringID.empty() || formattedStringLoaded || !CanTranslate()) return;
    std::string text = LanguageManager::Instance().GetTextFromID(stringID);
    if (text.find("{0") != text.npos) text.clear();  // until `LoadFormattedString` is called
    TextObj().text = std::move(text);
}

void TextBrisklane::LoadFormatted(std::span<const FormatValue> values) {
    if (stringID.empty() || !CanTranslate()) return;
    TextObj().text = FormatText(LanguageManager::Instance().GetTextFromID(stringID), values);
    formattedStringLoaded = true;
}

bool TextBrisklane::CanTranslate() {
    if (LanguageManager::Instance().IsLoaded()) return true;
    LogWarning("*** INVALID STRING ID: {}", stringID);
    TextObj().text = stringID;
    return false;
}

}  // namespace brisklane
