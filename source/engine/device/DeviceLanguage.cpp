/*
 * Turns the system's locale into an English language name, unless SetDeviceLanguage has chosen
 * one. The first variable that is not empty decides, even if its language is not in the table.
 */
#include "engine/device/DeviceLanguage.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace engine {
namespace {

// Returned exactly as it was set, without a look at the table.
std::string chosen;

struct Language {
    std::string_view code;
    const char* name;
};
// Each code needs exactly two lowercase letters, because that is how much of the locale is
// compared.
constexpr std::array languages{Language{"ar", "Arabic"},     Language{"cs", "Czech"},      Language{"da", "Danish"},
                               Language{"de", "German"},     Language{"el", "Greek"},      Language{"en", "English"},
                               Language{"es", "Spanish"},    Language{"fi", "Finnish"},    Language{"fr", "French"},
                               Language{"he", "Hebrew"},     Language{"hu", "Hungarian"},  Language{"id", "Indonesian"},
                               Language{"it", "Italian"},    Language{"ja", "Japanese"},   Language{"ko", "Korean"},
                               Language{"nl", "Dutch"},      Language{"no", "Norwegian"},  Language{"pl", "Polish"},
                               Language{"pt", "Portuguese"}, Language{"ro", "Romanian"},   Language{"ru", "Russian"},
                               Language{"sv", "Swedish"},    Language{"th", "Thai"},       Language{"tr", "Turkish"},
                               Language{"uk", "Ukrainian"},  Language{"vi", "Vietnamese"}, Language{"zh", "Chinese"}};

}  // namespace

std::string DeviceLanguage() {
    if (!chosen.empty()) return chosen;
    // The order in which the system's own programs ask.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        if (!locale || !*locale) continue;
        // "pt_BR.UTF-8" is cut to "pt" and gives "Portuguese". "C" matches no code and gives
        // "Unknown", and the remaining variables are not asked.
        const auto language = std::ranges::find(languages, std::string_view(locale).substr(0, 2), &Language::code);
        return language == languages.end() ? "Unknown" : language->name;
    }
    return "Unknown";
}

void SetDeviceLanguage(std::string name) { chosen = std::move(name); }

}  // namespace engine
