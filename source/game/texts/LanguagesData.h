#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <vector>

namespace brisklane {

struct TranslationData {
    std::string text_id;
    std::string text_val;  // may hold "{0}", "{1}" ...
    // A published text only counts in place of this one, empty for none. Without it, it always counts.
    std::optional<std::string> replaces = {};
};
BOOST_DESCRIBE_STRUCT(TranslationData, (), (text_id, text_val, replaces))

struct LangTextData {
    std::string language;  // as the device names it: "English", "French" ...
    std::vector<TranslationData> keys;
};
BOOST_DESCRIBE_STRUCT(LangTextData, (), (language, keys))

struct LanguagesData {
    std::vector<LangTextData> languages;
};
BOOST_DESCRIBE_STRUCT(LanguagesData, (), (languages))

}  // namespace brisklane
