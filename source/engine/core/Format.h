#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

using FormatValue = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string_view>;

// Fills the placeholders of a text:
//
//     {0}               the first value
//     {0:00}            a number with at least two digits
//     {1:0.00}          the second value, with two decimals
//     {0:#,0}           a comma between thousands
//     {0:apple|apples}  singular or plural; add a third form in front for 0
//     {{ and }}         braces
//
// Throws FormatException if the pattern is invalid or a value is missing.
std::string FormatText(std::string_view pattern, std::span<const FormatValue> values);

// Returns the text that "{0}" inserts. Booleans become "True" or "False". Numbers don't depend on the device's
// language.
std::string ToText(const FormatValue& value);

template <class T>
FormatValue ToFormatValue(const T& value) {
    if constexpr (std::same_as<T, bool> || std::same_as<T, float> || std::same_as<T, double>)
        return value;
    else if constexpr (std::is_enum_v<T>)
        return static_cast<std::int64_t>(value);
    else if constexpr (std::signed_integral<T>)
        return static_cast<std::int64_t>(value);
    else if constexpr (std::unsigned_integral<T>)
        return static_cast<std::uint64_t>(value);
    else
        return std::string_view(value);
}

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    const std::array<FormatValue, sizeof...(Args)> values{ToFormatValue(args)...};
    return FormatText(pattern, values);
}

}  // namespace engine
