#pragma once

#include <array>
#include <string_view>

namespace brisklane {

// A language of the game: its code in content/texts, and its name in what is saved and sent.
struct Language {
    std::string_view code;
    std::string_view name;
    std::string_view thousandsSign;
    // Shorter numbers have no such sign.
    std::size_t leastGrouped = 4;
};

// Lines end only at ordinary spaces.
constexpr std::string_view thinSpace = "\u2009";

// In the order in which players choose among them, and of the names in content/countries.
constexpr std::array languages{Language{"en", "English", ","},    Language{"fr", "French", thinSpace},
                               Language{"de", "German", "."},     Language{"it", "Italian", "."},
                               Language{"es", "Spanish", ".", 5}, Language{"pt", "Portuguese", "."}};

}  // namespace brisklane
