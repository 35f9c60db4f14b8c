#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Merges the files under content/texts/, one a room, into the language tables that the game loads. A text that lacks
// a translation stands in English; an id that two files claim, a missing English text, or a translation with other
// placeholders stops the build by name.
void BakeTexts(const std::filesystem::path& content, const std::filesystem::path& output);

// The language tables of these files alone.
std::string MergeTexts(const std::vector<std::filesystem::path>& rooms);
