#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Merges the files in content/texts/ into the language tables that the game loads. If a translation is missing, the
// English text is used. The build fails if two files define the same id, if an English text is missing, or if a
// translation has other placeholders.
void BakeTexts(const std::filesystem::path& content, const std::filesystem::path& output);

std::string MergeTexts(const std::vector<std::filesystem::path>& paths);
