#include "game/texts/TextErrors.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "game/texts/Languages.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr std::size_t maxPlaceholders = 9;  // no text has more placeholders

bool CanBeFilled(const std::string& text, std::size_t valueCount) {
    const std::vector<FormatValue> values(valueCount, std::int64_t{1});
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
    const std::unordered_map<std::string, std::string> builtIn = BuiltInTexts();
    std::vector<std::string> errors;
    for (const LangTextData& table : given.languages) {
        if (std::ranges::find(languages, table.language, &Language::name) == languages.end())
            errors.push_back("the game doesn't support the language " + table.language);
        for (const TranslationData& text : table.keys) {
            if (text.text_val.empty()) {
                errors.push_back(fmt::format("{}: the text in {} is empty", text.text_id, table.language));
                continue;
            }
            const auto own = builtIn.find(text.text_id);
            if (own == builtIn.end()) continue;
            std::size_t values = 0;
            while (values < maxPlaceholders && !CanBeFilled(own->second, values)) ++values;
            if (!CanBeFilled(text.text_val, values))
                errors.push_back(fmt::format("{}: \"{}\" must have the same placeholders as \"{}\"", text.text_id,
                                             text.text_val, own->second));
        }
    }
    return errors;
}

}  // namespace brisklane
