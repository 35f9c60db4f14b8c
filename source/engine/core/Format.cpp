/*
 * Fills placeholders in texts with values, independently of the device's language. FormatText
 * scans the pattern and looks up the value for each placeholder. A value without a format of its
 * own goes to ToText. With one, WithPattern sends numbers either to PluralForm, if the format
 * contains "|", or to Digits. Malformed patterns end in a FormatException, so no partly filled
 * text is returned.
 */
#include "engine/core/Format.h"

#include <algorithm>
#include <boost/algorithm/string/split.hpp>
#include <charconv>
#include <cmath>
#include <fmt/core.h>
#include <vector>

#include "engine/core/Exception.h"

namespace engine {
namespace {

// Writes up to 7 significant digits for a float and 15 for a double, with exponents such as 1E-05. Saved profiles
// contain numbers in this form.
template <class T>
std::string NumberText(T value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    constexpr int digits = std::same_as<T, float> ? 7 : 15;
    // Limiting the digits hides binary noise: the float 0.1 becomes "0.1", not "0.10000000149".
    std::string text = fmt::format("{:.{}G}", value, digits);
    return text == "-0" ? "0" : text;
}

// Formats a number. In a pattern such as "#,00.0#", "0" is a digit that is always shown, "#" a digit that is only shown
// if needed, and "," separates thousands.
std::string Digits(double value, std::string_view pattern) {
    // For example, 1234.5 with "#,00.0#" is first written as "1234.50". One decimal is required,
    // so the last 0 goes, and the comma then gives "1,234.5".
    const auto point = pattern.find('.');
    const std::string_view whole = pattern.substr(0, point);
    const std::string_view fraction = point == pattern.npos ? std::string_view() : pattern.substr(point + 1);
    for (char sign : pattern)
        if (sign != '0' && sign != '#' && sign != '.' && sign != ',') throw FormatException("unknown number pattern");

    const auto minWholeDigits = static_cast<std::size_t>(std::count(whole.begin(), whole.end(), '0'));
    const auto minDecimals = static_cast<std::size_t>(std::count(fraction.begin(), fraction.end(), '0'));
    // Round halves away from zero, as players expect.
    const double scale = std::pow(10.0, static_cast<double>(fraction.size()));
    // Rounding must come before fmt, which would round an exact half to the even neighbor and
    // write 2.5 as "2" instead of "3".
    const double rounded = std::round(std::abs(value) * scale) / scale;
    std::string text = fmt::format("{:.{}f}", rounded, fraction.size());
    std::string decimals;
    if (const auto dot = text.find('.'); dot != text.npos) {
        decimals = text.substr(dot + 1);
        text.resize(dot);
    }
    while (decimals.size() > minDecimals && decimals.back() == '0') decimals.pop_back();
    // With no "0" before the point, a whole part of 0 disappears: 0.5 with "#.0" becomes ".5", and
    // 0 with "#" an empty text.
    if (text == "0" && minWholeDigits == 0) text.clear();
    // Pad before the commas are inserted, so that they also separate the added zeros: 7 with
    // "0,000" becomes "0,007".
    if (text.size() < minWholeDigits) text.insert(0, minWholeDigits - text.size(), '0');
    if (whole.find(',') != whole.npos)
        for (int place = static_cast<int>(text.size()) - 3; place > 0; place -= 3)
            text.insert(static_cast<std::size_t>(place), 1, ',');
    if (!decimals.empty()) text += "." + decimals;
    // The sign is dropped if nothing is left after rounding, so -0.4 with "0" is "0", not "-0".
    return value < 0 && rounded != 0 ? "-" + text : text;
}

// Picks the singular or the plural from "apple|apples". An optional third form in front is for 0.
std::string PluralForm(double number, std::string_view pattern) {
    std::vector<std::string> words;
    boost::split(words, pattern, [](char sign) { return sign == '|'; });
    if (words.size() > 3) throw FormatException("a text has more than three plural forms");
    if (number == 0 && words.size() == 3) return words.front();
    // The caller has found a "|", so there are at least two words and the index is valid. The
    // singular is second to last in both forms: for "none|apple|apples", 1 picks index 1. With two
    // forms, 0 takes the plural.
    return number == 1 ? words[words.size() - 2] : words.back();
}

std::string WithPattern(const FormatValue& value, std::string_view pattern) {
    return std::visit(
        [&](const auto& known) -> std::string {
            using T = std::decay_t<decltype(known)>;
            if constexpr (std::is_arithmetic_v<T> && !std::same_as<T, bool>) {
                const auto number = static_cast<double>(known);
                return pattern.find('|') == pattern.npos ? Digits(number, pattern) : PluralForm(number, pattern);
            } else {
                // Texts, booleans and empty values ignore the pattern.
                return ToText(value);
            }
        },
        value);
}

}  // namespace

std::string ToText(const FormatValue& value) {
    return std::visit(
        [](const auto& known) -> std::string {
            using T = std::decay_t<decltype(known)>;
            if constexpr (std::same_as<T, std::monostate>)
                return {};
            else if constexpr (std::same_as<T, bool>)
                return known ? "True" : "False";
            else if constexpr (std::floating_point<T>)
                return NumberText(known);
            else if constexpr (std::same_as<T, std::string_view>)
                return std::string(known);
            else
                return fmt::format("{}", known);
        },
        value);
}

std::string FormatText(std::string_view pattern, std::span<const FormatValue> values) {
    std::string text;
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        const char sign = pattern[at];
        // Doubled braces are checked first, so "{{0}}" gives "{0}" and is not taken for a
        // placeholder.
        const bool doubled = at + 1 < pattern.size() && pattern[at + 1] == sign;
        if (sign != '{' && sign != '}') {
            text += sign;
        } else if (doubled) {
            text += sign;
            ++at;
        } else {
            const auto end = pattern.find('}', at);
            if (sign == '}' || end == pattern.npos) throw FormatException("unmatched brace in a text");
            const std::string_view place = pattern.substr(at + 1, end - at - 1);
            std::size_t index = 0;
            // For "{1:0.00}", `place` is "1:0.00", the index is 1 and `rest` is ":0.00". An empty
            // place or a leading space is an error, because from_chars needs a digit at the start.
            const auto [stop, error] = std::from_chars(place.data(), place.data() + place.size(), index);
            const std::string_view rest(stop, place.data() + place.size() - stop);
            if (error != std::errc() || (!rest.empty() && rest[0] != ':'))
                throw FormatException("invalid placeholder in a text");
            if (index >= values.size()) throw FormatException("a text has more placeholders than values");
            // A lone colon, as in "{0:}", counts as no pattern.
            text += rest.size() > 1 ? WithPattern(values[index], rest.substr(1)) : ToText(values[index]);
            // The loop's own increment then steps over the closing brace.
            at = end;
        }
    }
    return text;
}

}  // namespace engine
