#include "board/level_text/Fields.h"

#include <charconv>
#include <cmath>

#include "engine/core/Exception.h"

namespace brisklane {

namespace {

constexpr std::string_view whiteSpace = " \t\r\n\v\f";

template <class T>
T ReadNumber(std::string_view text, const char* what) {
    std::string_view digits = Trim(text);
    if (digits.starts_with('+')) digits.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error != std::errc() || end != digits.data() + digits.size() || !std::isfinite(static_cast<float>(value)))
        throw engine::FormatException(fmt::format("\"{}\" is no {}", text, what));
    return value;
}

}  // namespace

std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(whiteSpace);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(whiteSpace) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> fields;
    if (text.empty()) return fields;
    while (true) {
        const std::size_t end = text.find(separator);
        fields.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return fields;
        text.remove_prefix(end + 1);
    }
}

std::vector<std::string_view> SplitWords(std::string_view text) {
    std::vector<std::string_view> words;
    for (text = Trim(text); !text.empty(); text = Trim(text)) {
        words.push_back(text.substr(0, text.find_first_of(whiteSpace)));
        text.remove_prefix(words.back().size());
    }
    return words;
}

std::string_view Unwrap(std::string_view token) {
    if (token.size() < 2) throw engine::FormatException(fmt::format("\"{}\" has no brackets", token));
    return token.substr(1, token.size() - 2);
}

int ReadInt(std::string_view text) { return ReadNumber<int>(text, "whole number"); }
float ReadFloat(std::string_view text) { return ReadNumber<float>(text, "number"); }

std::vector<int> ReadInts(std::string_view text, char separator) {
    std::vector<int> values;
    for (std::string_view field : Split(text, separator)) values.push_back(ReadInt(field));
    return values;
}

}  // namespace brisklane
