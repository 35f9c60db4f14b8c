/*
 * Builds file names and paths purely from text, without looking at the disk.
 */
#include "foundation/storage/Paths.h"

#include <algorithm>

#include "engine/core/Digest.h"

namespace brisklane {

std::string Paths::Filename(std::string_view name) {
    std::string safe(name);
    std::replace_if(
        safe.begin(), safe.end(), [](char character) { return character == '/' || character == '\0'; }, '_');
    constexpr std::size_t longest = 255;  // the limit of file systems, in bytes
    if (safe.size() <= longest) return safe;
    // Hashes the original name, so long names with the same beginning, or names that differ only
    // in replaced characters, still get different files. The result is exactly 255 bytes long.
    const std::string mark = "_" + engine::Sha1(name);
    return safe.substr(0, longest - mark.size()) + mark;
}

std::string Paths::Join(std::span<const std::string> parts) {
    std::string joined;
    bool first = true;
    for (std::string part : parts) {
        std::replace(part.begin(), part.end(), '\0', '_');
        std::replace(part.begin(), part.end(), '\\', '/');
        // If the part has only slashes, the search returns npos, and npos + 1 is 0, so everything
        // is erased. That way "/" and "x" give "/x".
        part.erase(part.find_last_not_of('/') + 1);
        if (!first) part.erase(0, part.find_first_not_of('/'));
        if (!first) joined += '/';
        joined += part;
        first = false;
    }
    return joined;
}

}  // namespace brisklane
