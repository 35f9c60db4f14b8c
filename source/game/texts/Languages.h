#pragma once

#include <array>
#include <string_view>

namespace brisklane {

// A language of the game: its code in content/texts, and its name in what is saved and sent.
struct Language {
    std::string_view code;
    std::string_view name;
};

// In the order in which players choose among them, and of the names in content/countries.
constexpr std::array languages{Language{"en", "English"}, Language{"fr", "French"},  Language{"de", "German"},
                               Language{"it", "Italian"}, Language{"es", "Spanish"}, Language{"pt", "Portuguese"}};

}  // namespace brisklane
