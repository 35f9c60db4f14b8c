#pragma once

#include <array>
#include <string_view>

namespace brisklane {

// A language of the game. The code is used in content/texts, the name in saved data and requests.
struct Language {
    std::string_view code;
    std::string_view name;
    std::string_view thousandsSeparator;
    // Numbers with fewer digits have no thousands separator.
    std::size_t minGroupedDigits = 4;
};

// Text never wraps at this space.
constexpr std::string_view thinSpace = "\u2009";

// In the order of the language menu and of the names in content/countries.
constexpr std::array languages{Language{"en", "English", ","},    Language{"fr", "French", thinSpace},
                               Language{"de", "German", "."},     Language{"it", "Italian", "."},
                               Language{"es", "Spanish", ".", 5}, Language{"pt", "Portuguese", "."}};

}  // namespace brisklane
