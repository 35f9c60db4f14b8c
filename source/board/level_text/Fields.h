#pragma once

#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "engine/scene/ReadText.h"

// The small change of the level texts: lists of fields with one separator. What cannot be read is a FormatException.
namespace brisklane {

std::string_view Trim(std::string_view text);
// One field more than there are separators; none for an empty text.
std::vector<std::string_view> Split(std::string_view text, char separator);
// A FormatException when there are fewer.
std::vector<std::string_view> SplitExactly(std::string_view text, char separator, std::size_t fields);
// Words between any white space.
std::vector<std::string_view> SplitWords(std::string_view text);
// Without the first and the last character: the brackets of a token, whatever signs they are.
std::string_view Unwrap(std::string_view token);

int ReadInt(std::string_view text);
float ReadFloat(std::string_view text);
// "2,3": the column, then the row.
Coord ReadCoord(std::string_view text);
std::vector<int> ReadInts(std::string_view text, char separator = ',');

// The member of an enumeration that bears the name.
template <class E>
E ReadName(std::string_view name) {
    E member;
    engine::ReadText(name, member);
    return member;
}

// A FormatException for a cell that a table of so many lacks.
void CheckCell(std::int64_t cell, std::size_t tableSize);

}  // namespace brisklane
