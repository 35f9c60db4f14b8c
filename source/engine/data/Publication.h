#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>

namespace engine {

// The content file with the release date of this build, in seconds since 1970.
inline constexpr const char* releaseDateFile = "release_date";

// Returns the content of that file.
std::int64_t ReleaseDate();

// Describes a file that was published after a release. All builds that players had by then use the published file. A
// newer build uses its own file, if that has changed since.
struct Publication {
    std::string replaces;  // SHA-1 of the file in the build that published it, or empty if unknown
    std::int64_t at = 0;   // seconds since 1970

    // True if this build should use the published file instead of its own. `path` is the file's path in the content,
    // such as "levels/12.txt".
    bool ReplacesBuiltIn(const std::string& path) const;
};
BOOST_DESCRIBE_STRUCT(Publication, (), (replaces, at))

}  // namespace engine
