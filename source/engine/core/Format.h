#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// Something that goes into a text: nothing, a flag, a number or a text.
using FormatValue = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string_view>;

// Fills a text of the game's tables: "{0}", "{0:00}" (at least two digits), "{1:0.00}" (two decimals), "{{" and "}}",
// "{0:apple|apples}" (one, others; of three the first for none). Too few values or a broken text: FormatException.
std::string FormatText(std::string_view pattern, std::span<const FormatValue> values);

// As "{0}" prints it: flags as True and False, numbers without regard to the device's language.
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
