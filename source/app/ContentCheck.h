#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace brisklane {

// Returns all errors in a folder like content/: in its documents, levels and texts, and in all screens. Also finds
// names in the source code that the content no longer has. Needs a `Sandbox`.
std::vector<std::string> CheckContent(const std::filesystem::path& folder);

}  // namespace brisklane
