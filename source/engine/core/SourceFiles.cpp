/*
 * Lists a folder without editor leftovers, optionally with everything below it, and sorts the
 * combined list by path because directory_iterator gives no fixed order.
 */
#include "engine/core/SourceFiles.h"

#include <algorithm>
#include <iterator>
#include <string>

namespace engine {

bool IsEditorFile(const std::filesystem::path& file) {
    const std::string name = file.filename();
    return name.starts_with('.') || name.ends_with('~') || name.ends_with(".bak") || name.ends_with(".orig") ||
           name.ends_with(".rej") || (name.starts_with('#') && name.ends_with('#'));
}

std::vector<std::filesystem::directory_entry> SourceFiles(const std::filesystem::path& folder, Subfolders subfolders) {
    std::vector<std::filesystem::directory_entry> found;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        // A folder that is skipped isn't entered either, so with Subfolders::Include the contents
        // of one named .cache stay out too.
        if (IsEditorFile(entry)) continue;
        found.push_back(entry);
        if (subfolders == Subfolders::Include && entry.is_directory())
            std::ranges::move(SourceFiles(entry, subfolders), std::back_inserter(found));
    }
    std::ranges::sort(found);
    return found;
}

}  // namespace engine
