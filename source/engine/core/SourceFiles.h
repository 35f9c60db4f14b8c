#pragma once

#include <filesystem>
#include <vector>

namespace engine {

// True for the swap and backup files that text editors and merges leave next to a file.
bool IsEditorFile(const std::filesystem::path& file);

enum class Subfolders { Skip, Include };

// Lists what is in a folder that people edit, in alphabetical order and without the files of their editors. Use it
// instead of a `directory_iterator`. Throws std::filesystem::filesystem_error if the folder is missing.
std::vector<std::filesystem::directory_entry> SourceFiles(const std::filesystem::path& folder,
                                                          Subfolders subfolders = Subfolders::Skip);

}  // namespace engine
