/*
 * Checks texts and text ids, and reports problems as messages. `FindTextErrors` tests whole
 * language tables: it takes the built-in English texts as the reference, adds new English ones,
 * then compares the placeholders of each translation with them. The two functions for unknown
 * texts test a single value against the texts in LanguageManager, which must be loaded by then.
 */
#include "game/texts/TextErrors.h"

#include <algorithm>
#include <cctype>
#include <fmt/core.h>
#include <set>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Suggest.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/Languages.h"
#include "game/texts/Placeholders.h"

namespace brisklane {

using namespace engine;

namespace {

// Tries a real fill, since `FormatText` reports a bad placeholder by throwing. The nine values
// cover {0} to {8}.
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

bool LooksLikeTextId(std::string_view value) {
    // The length test comes first so that `value[3]` exists: "strPlay" passes, "str" and "street"
    // don't.
    return value.size() > 3 && value.starts_with("str") && std::isupper(static_cast<unsigned char>(value[3]));
}

std::string FindUnknownText(std::string_view id) {
    const LanguageManager& texts = LanguageManager::Instance();
    if (texts.HasText(id)) return "";
    std::vector<std::string_view> ids;
    for (const TranslationData& text : texts.LanguageData()->languages.front().keys) ids.push_back(text.text_id);
    return fmt::format("there is no text {}; {}", id, Suggest(id, ids));
}

std::string FindUnknownTextOrId(std::string_view value) {
    if (value.empty()) return "the text is missing";
    const auto isSmall = [](unsigned char sign) { return std::islower(sign); };
    const auto joinsWords = [](unsigned char sign) { return std::isupper(sign) || sign == '_'; };
    const auto isInNames = [](unsigned char sign) { return std::isalnum(sign) || sign == '_'; };
    // "playNow" counts as an id because a capital follows the first letter. "Bench" has no such
    // capital and "Pop-Up" has a hyphen, so both pass as plain text.
    const bool isName = std::ranges::all_of(value, isInNames) && std::ranges::any_of(value, isSmall) &&
                        std::ranges::any_of(value.substr(1), joinsWords);
    return isName || LooksLikeTextId(value) ? FindUnknownText(value) : "";
}

std::vector<std::string> FindTextErrors(const LanguagesData& given) {
    // Built-in texts win, as `emplace` doesn't replace them. This pass runs before the checks, so
    // a new id finds its English text wherever the English table stands in `given`.
    std::unordered_map<std::string, std::string> english = BuiltInTexts();
    for (const LangTextData& table : given.languages)
        if (table.language == "English")
            for (const TranslationData& text : table.keys)
                english.emplace(text.text_id, text.text_val);  // if it is new
    std::vector<std::string> errors;
    for (const LangTextData& table : given.languages) {
        const auto language = std::ranges::find(languages, table.language, &Language::name);
        if (language == languages.end()) {
            errors.push_back("the game doesn't support the language " + table.language);
            continue;
        }
        std::set<std::string_view> ids;
        for (const TranslationData& text : table.keys) {
            const auto found = english.find(text.text_id);
            // A new id without an English text is compared with itself, so its placeholders can't
            // differ.
            const std::string& original = found == english.end() ? text.text_val : found->second;
            const auto add = [&](const std::string& problem) {
                errors.push_back(fmt::format("{}.{}: {}", text.text_id, language->code, problem));
            };
            if (!ids.insert(text.text_id).second) add("there are two texts with this id");
            // Apart from a duplicate id, only the first failing test is reported for a text. The
            // placeholder sets ignore order and repeats: "{1}: {0}" matches "{0} of {1}", but
            // "{0}" alone doesn't.
            if (text.text_val.empty())
                add("the text is empty");
            else if (!CanBeFilled(text.text_val))
                add(fmt::format("\"{}\" has an invalid placeholder; the English text is \"{}\"", text.text_val,
                                original));
            else if (PlaceholdersIn(text.text_val) != PlaceholdersIn(original))
                add(fmt::format("\"{}\" must have the same placeholders as \"{}\"", text.text_val, original));
        }
    }
    return errors;
}

}  // namespace brisklane
