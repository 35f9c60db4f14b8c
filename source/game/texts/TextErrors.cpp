#include "game/texts/TextErrors.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "game/texts/Languages.h"
#include "game/texts/Placeholders.h"

namespace brisklane {

using namespace engine;

namespace {

bool CanBeFilled(const std::string& text) {
    constexpr std::size_t maxPlaceholders = 9;  // no text has more placeholders
    const std::vector<FormatValue> values(maxPlaceholders, std::int64_t{1});
    try {
        FormatText(text, values);
        return true;
    } catch (const FormatException&) {
        return false;
    }
}

}  // namespace

std::unordered_map<std::string, std::string> BuiltInTexts() {
    std::unordered_map<std::string, std::string> texts;
    const auto all = FromJson<LanguagesData>(Content::Text("configs/LANGUAGES_CONFIG").value());
    for (const TranslationData& text : all.languages.front().keys) texts.emplace(text.text_id, text.text_val);
    return texts;
}

std::vector<std::string> FindTextErrors(const LanguagesData& given) {
    std::unordered_map<std::string, std::string> english = BuiltInTexts();
    for (const LangTextData& table : given.languages)
        if (table.language == "English")
            for (const TranslationData& text : table.keys)
                english.emplace(text.text_id, text.text_val);  // if it is new
    std::vector<std::string> errors;
    for (const LangTextData& table : given.languages) {
        if (std::ranges::find(languages, table.language, &Language::name) == languages.end())
            errors.push_back("the game doesn't support the language " + table.language);
        for (const TranslationData& text : table.keys) {
            const auto original = english.find(text.text_id);
            if (text.text_val.empty())
                errors.push_back(fmt::format("{}: the text in {} is empty", text.text_id, table.language));
            else if (!CanBeFilled(text.text_val))
                errors.push_back(fmt::format("{}: \"{}\" has an invalid placeholder", text.text_id, text.text_val));
            else if (original != english.end() && PlaceholdersIn(text.text_val) != PlaceholdersIn(original->second))
                errors.push_back(fmt::format("{}: \"{}\" must have the same placeholders as \"{}\"", text.text_id,
                                             text.text_val, original->second));
        }
    }
    return errors;
}

}  // namespace brisklane
