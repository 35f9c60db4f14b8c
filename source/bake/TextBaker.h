#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Merges the files in content/texts/ into the language tables that the game loads. If a translation is missing, the
// English text is used. The build fails if an id is defined twice, or if its English text is missing. `--check` finds
// translations with other placeholders.
void BakeTexts(const std::filesystem::path& content, const std::filesystem::path& output);

std::string MergeTexts(const std::vector<std::filesystem::path>& paths);
