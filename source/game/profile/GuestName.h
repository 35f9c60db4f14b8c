#pragma once

#include <string_view>

namespace brisklane {

// True if the name is empty or a suggested one: "Guest" and a number. Also true if it's only a number.
inline bool IsGuestName(std::string_view name) {
    constexpr std::string_view suggested = "Guest";
    if (name.starts_with(suggested)) name.remove_prefix(suggested.size());
    return name.find_first_not_of("0123456789") == name.npos;
}

// True if nobody could see the name.
inline bool IsBlank(std::string_view name) { return name.find_first_not_of(' ') == name.npos; }

}  // namespace brisklane
