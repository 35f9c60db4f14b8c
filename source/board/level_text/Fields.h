#pragma once

#include <string_view>
#include <vector>

#include "board/BoardData.h"

// The small change of the level texts: lists of fields with one separator. What cannot be read is a FormatException.
namespace brisklane {

std::string_view Trim(std::string_view text);
// One field more than there are separators; none for an empty text.
std::vector<std::string_view> Split(std::string_view text, char separator);
// Words between any white space.
std::vector<std::string_view> SplitWords(std::string_view text);
// Without the first and the last character: the brackets of a token, whatever they are.
std::string_view Unwrap(std::string_view token);

int ReadInt(std::string_view text);
float ReadFloat(std::string_view text);
// "2,3": the column, then the row.
Coord ReadCoord(std::string_view text);
std::vector<int> ReadInts(std::string_view text, char separator = ',');

}  // namespace brisklane
