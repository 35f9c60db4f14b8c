#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>

namespace engine {

// The file of the baked content with the date of this release, in seconds since 1970.
inline constexpr const char* releaseDate = "release_date";

// What goes with a file that was published after a release: it counts in every build that players have by then. A later
// build whose own file has changed since takes its own.
struct Publication {
    std::string replaces;  // SHA-1 of the file in the build that published it; empty where nothing is said
    std::int64_t at = 0;   // seconds since 1970

    // Here, for a file of the content: its path, such as "levels/12.txt".
    bool Counts(const std::string& path) const;
};
BOOST_DESCRIBE_STRUCT(Publication, (), (replaces, at))

}  // namespace engine
