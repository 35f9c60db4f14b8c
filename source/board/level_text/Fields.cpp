/*
 * Cuts level texts into pieces and turns the pieces into numbers and cells. The functions that cut
 * copy no characters: their views point into the caller's text, which has to outlive them. The
 * functions that read build on the cutting ones and on the engine's readers for single values.
 */
#include "board/level_text/Fields.h"

#include <cctype>
#include <cmath>
#include <cstdlib>
#include <fmt/core.h>

#include "engine/core/Exception.h"

namespace brisklane {

constexpr std::string_view whiteSpace = " \t\r\n\v\f";

std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(whiteSpace);
    // White space alone leaves no character to start from, and substr would throw for npos.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(whiteSpace) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> fields;
    if (text.empty()) return fields;
    while (true) {
        const std::size_t end = text.find(separator);
        // "a,,b" gives "a", "" and "b", so empty fields keep their place.
        fields.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return fields;
        text.remove_prefix(end + 1);
    }
}

std::vector<std::string_view> SplitAtLeast(std::string_view text, char separator, std::size_t fields) {
    auto parts = Split(text, separator);
    if (parts.size() < fields) throw engine::FormatException(fmt::format("\"{}\" has too few fields", text));
    return parts;
}

std::vector<std::string_view> SplitWords(std::string_view text) {
    std::vector<std::string_view> words;
    // Trims before each test, so white space at the end or between words never gives an empty
    // word.
    for (text = Trim(text); !text.empty(); text = Trim(text)) {
        words.push_back(text.substr(0, text.find_first_of(whiteSpace)));
        text.remove_prefix(words.back().size());
    }
    return words;
}

std::string_view Unwrap(std::string_view token) {
    // The cast is needed because isalnum is undefined for negative values, which a char can have.
    const auto isBracket = [](char sign) { return !std::isalnum(static_cast<unsigned char>(sign)); };
    if (token.size() < 2 || !isBracket(token.front()) || !isBracket(token.back()))
        throw engine::FormatException(fmt::format("\"{}\" has no brackets", token));
    return token.substr(1, token.size() - 2);
}

int ReadInt(std::string_view text) {
    int value;
    engine::ReadText(text, value);
    return value;
}

float ReadFloat(std::string_view text) {
    const auto value = static_cast<float>(engine::ReadNumber(text));
    // A float ends near 3.4e38, so 1e39 becomes infinite in the cast and is refused here.
    if (!std::isfinite(value)) throw engine::FormatException(fmt::format("\"{}\" is too large", text));
    return value;
}

Coord ReadCoord(std::string_view text) {
    const std::vector<int> numbers = ReadInts(text);
    constexpr int farOutside = 10000;
    // Widens before abs, because the smallest int has no positive counterpart. Cells outside the
    // board but within this range pass, so callers have to compare them with the board.
    if (numbers.size() < 2 || std::abs(std::int64_t{numbers[0]}) > farOutside ||
        std::abs(std::int64_t{numbers[1]}) > farOutside)
        throw engine::FormatException(fmt::format("\"{}\" is not a cell", text));
    return {numbers[0], numbers[1]};
}

std::vector<int> ReadInts(std::string_view text, char separator) {
    std::vector<int> values;
    for (std::string_view field : Split(text, separator)) values.push_back(ReadInt(field));
    return values;
}

void CheckCell(std::int64_t cell, std::size_t tableSize) {
    if (cell < 0 || cell >= static_cast<std::int64_t>(tableSize))
        throw engine::FormatException("there is a value for a cell outside the board");
}

}  // namespace brisklane
