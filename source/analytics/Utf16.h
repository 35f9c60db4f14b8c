#pragma once

#include <cstddef>
#include <string_view>

// Analytics services limit the length of texts in UTF-16 code units. Our strings are UTF-8.
namespace brisklane::Utf16 {

constexpr std::size_t UnitsOf(char byte) {
    const auto value = static_cast<unsigned char>(byte);
    return (value & 0xc0) == 0x80 ? 0 : value >= 0xf0 ? 2 : 1;
}

constexpr std::size_t Length(std::string_view text) {
    std::size_t units = 0;
    for (const char byte : text) units += UnitsOf(byte);
    return units;
}

// Returns the start of the text with at most `longest` units. Never splits a character.
constexpr std::string_view Front(std::string_view text, std::size_t longest) {
    std::size_t units = 0;
    for (std::size_t index = 0; index < text.size(); ++index)
        if ((units += UnitsOf(text[index])) > longest) return text.substr(0, index);
    return text;
}

}  // namespace brisklane::Utf16
