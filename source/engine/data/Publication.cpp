/*
 * Chooses between the built-in and the published file, first by SHA-1 and then by comparing the
 * release date with the time of publication.
 */
#include "engine/data/Publication.h"

#include <charconv>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"

namespace engine {

std::int64_t ReleaseDate() {
    const std::string date = Content::Read(releaseDateFile).value_or("");
    std::int64_t released = 0;
    // If the file is missing or has no leading number, the result stays 0.
    std::from_chars(date.data(), date.data() + date.size(), released);
    return released;
}

bool Publication::ReplacesBuiltIn(const std::string& path) const {
    const std::optional<std::string> own = Content::Read(path);
    if (replaces.empty() || !own || Sha1(*own) == replaces) return true;
    return ReleaseDate() <= at;
}

}  // namespace engine
