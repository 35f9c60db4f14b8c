/*
 * Formats with a plain decimal point first, then swaps in the language's decimal sign and inserts
 * its separators from right to left.
 */
#include "game/texts/NumberText.h"

#include <algorithm>
#include <fmt/core.h>

#include "game/texts/LanguageManager.h"
#include "game/texts/Languages.h"

namespace brisklane {

std::string NumberText(double number, int decimals) {
    const Language& language =
        *std::ranges::find(languages, LanguageManager::Instance().CurrentLanguageShortCode(), &Language::code);
    std::string text = fmt::format("{:.{}f}", number, decimals);
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    std::size_t end = std::min(text.find('.'), text.size());
    if (end < text.size()) text[end] = language.thousandsSeparator == "," ? '.' : ',';
    // Spanish keeps 1234 whole but writes 12.345. A minus sign isn't counted as a digit.
    if (end - first < language.minGroupedDigits) return text;
    while (end > first + 3) text.insert(end -= 3, language.thousandsSeparator);
    return text;
}

}  // namespace brisklane
