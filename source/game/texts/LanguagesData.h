#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

namespace brisklane {

struct TranslationData {
    std::string text_id;
    std::string text_val;  // may contain "{0}", "{1}" ...
    // If set, a published text only replaces exactly this built-in text. Builds without this id always use it.
    std::optional<std::string> replaces = {};
};
BOOST_DESCRIBE_STRUCT(TranslationData, (), (text_id, text_val, replaces))

struct LangTextData {
    std::string language;  // the device's name for it: "English", "French" ...
    std::vector<TranslationData> keys;
};
BOOST_DESCRIBE_STRUCT(LangTextData, (), (language, keys))

struct LanguagesData {
    std::vector<LangTextData> languages;
};
BOOST_DESCRIBE_STRUCT(LanguagesData, (), (languages))

}  // namespace brisklane
