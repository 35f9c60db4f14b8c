/*
 * Keeps the texts in two forms: `languageData` has the tables of the loaded languages, and
 * `translatedTextData` is the map that lookups use. `SetLangData`, `AppendLangData` and
 * `ChangeLanguage` end in `LoadTranslatedText`, which rebuilds the map and has the labels load
 * their texts again. `SetLangData` has to run first, because the other two can't add or translate
 * texts without tables. An override takes effect at the next `SetLangData`.
 */
#include "game/texts/LanguageManager.h"

#include <algorithm>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"
#include "game/texts/Languages.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

using namespace engine;

constexpr const char* unknown = "Unknown";

std::string_view LanguageManager::CurrentLanguageShortCode() const {
    const auto language = std::ranges::find(languages, currentLanguage, &Language::name);
    return language == languages.end() ? "en" : language->code;
}

void LanguageManager::SetLangData(LanguagesData data) {
    std::string language = override ? *override : Preferences::GetText(chosenLanguage, unknown);
    if (language == unknown) language = Device::Facts().Language;
    if (!FindTable(data, language)) language = "English";
    if (const LangTextData* table = FindTable(data, language)) ReadTable(*table);  // may throw, so check this first

    languageData = std::move(data);
    hasOnlyBuiltInTexts = false;
    currentLanguage = language;
    // Stores the language even if it came from the device, so a later change on the device has no
    // effect. An override isn't stored and leaves the player's choice intact.
    if (!override) Preferences::SetText(chosenLanguage, currentLanguage);
    LoadTranslatedText();
}

void LanguageManager::LoadBuiltInTexts() {
    if (languageData) return;
    SetLangData(FromJson<LanguagesData>(Content::Text("configs/LANGUAGES_CONFIG").value()));
    // Has to come after `SetLangData`, which clears the flag.
    hasOnlyBuiltInTexts = true;
}

void LanguageManager::AppendLangData(const LanguagesData& data) {
    if (!languageData) return;
    hasOnlyBuiltInTexts = false;
    // Languages that aren't loaded yet are ignored, even if `data` contains them.
    for (LangTextData& installed : languageData->languages) {
        const LangTextData* added = FindTable(data, installed.language);
        if (!added) continue;
        // Stores indexes, because pointers to the entries could become invalid when `push_back`
        // moves them.
        std::unordered_map<std::string, std::size_t> places;
        for (std::size_t place = 0; place < installed.keys.size(); ++place)
            places.emplace(installed.keys[place].text_id, place);
        // Several releases may have published the same id, so compare all texts before changing any. The first one
        // wins.
        std::map<std::string, const TranslationData*> chosen;
        // Suppose the current text is "Play", one entry replaces "Play" with "Start", and the next
        // replaces "Start" with "Go". Both are compared with "Play", so the second isn't chosen
        // and the result is "Start".
        for (const TranslationData& text : added->keys) {
            const auto known = places.find(text.text_id);
            if (known == places.end() || !text.replaces || *text.replaces == installed.keys[known->second].text_val)
                chosen.emplace(text.text_id, &text);
        }
        // `chosen` holds an id once, so appending can't create the duplicates that `ReadTable`
        // rejects.
        for (const auto& [id, text] : chosen) {
            if (const auto known = places.find(id); known != places.end())
                installed.keys[known->second].text_val = text->text_val;
            else
                installed.keys.push_back(*text);
        }
    }
    LoadTranslatedText();
}

void LanguageManager::ChangeLanguage(std::string_view language) {
    currentLanguage = language;
    override.reset();
    Preferences::SetText(chosenLanguage, language);
    LoadTranslatedText();
}

void LanguageManager::LoadTranslatedText() {
    if (!languageData) return;
    if (const LangTextData* table = FindTable(*languageData, currentLanguage)) {
        translatedTextData = ReadTable(*table);
        // `merge` moves just the ids that are missing, so English fills gaps and doesn't overwrite
        // translations.
        if (const LangTextData* english = FindTable(*languageData, "English"); english && english != table)
            translatedTextData->merge(ReadTable(*english));
    } else {
        // The earlier map stays in use, if there is one.
        LogWarning("Translation Data for language: {} isn't available.", currentLanguage);
    }
    for (TextBrisklane* label : Scenes::FindAll<TextBrisklane>()) label->LoadText();
}

// Also true for ids that have just an English text, because those have been merged in.
bool LanguageManager::HasText(std::string_view key) const {
    return translatedTextData && translatedTextData->contains(key);
}

std::string LanguageManager::GetTextFromID(std::string_view key) const {
    if (!translatedTextData) {
        LogWarning("Text ID {} Not Available", key);
        return std::string(key);
    }
    const auto text = translatedTextData->find(key);
    return text == translatedTextData->end() ? std::string(key) : text->second;
}

// The result points into `data`, so it must not be used after the tables there are changed or
// destroyed.
const LangTextData* LanguageManager::FindTable(const LanguagesData& data, std::string_view language) {
    const auto table = std::ranges::find(data.languages, language, &LangTextData::language);
    return table == data.languages.end() ? nullptr : &*table;
}

LanguageManager::Texts LanguageManager::ReadTable(const LangTextData& table) {
    Texts texts;
    for (const TranslationData& text : table.keys)
        if (!texts.emplace(text.text_id, text.text_val).second)
            throw ArgumentException("The text id " + text.text_id + " occurs twice in " + table.language);
    return texts;
}

}  // namespace brisklane
