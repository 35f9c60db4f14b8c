#pragma once

#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "engine/scene/ReadText.h"

// Functions that read fields and lists from level texts. They throw `FormatException` if a text is invalid.
namespace brisklane {

std::string_view Trim(std::string_view text);
// Returns one field more than there are separators, or no fields if the text is empty.
std::vector<std::string_view> Split(std::string_view text, char separator);
// Like `Split`, but throws `FormatException` if there are fewer than `fields` fields.
std::vector<std::string_view> SplitAtLeast(std::string_view text, char separator, std::size_t fields);
std::vector<std::string_view> SplitWords(std::string_view text);
// Removes the first and the last character. Any two characters count as brackets unless they are letters or digits.
std::string_view Unwrap(std::string_view token);

int ReadInt(std::string_view text);
float ReadFloat(std::string_view text);
// "2,3": column, row.
Coord ReadCoord(std::string_view text);
std::vector<int> ReadInts(std::string_view text, char separator = ',');

template <class E>
E ReadName(std::string_view name) {
    E member;
    engine::ReadText(name, member);
    return member;
}

// Throws `FormatException` if a table of this size has no such cell.
void CheckCell(std::int64_t cell, std::size_t tableSize);

}  // namespace brisklane
