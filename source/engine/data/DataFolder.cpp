#include "engine/data/DataFolder.h"

#include <cerrno>
#include <cstdlib>
#include <pwd.h>
#include <unistd.h>

namespace engine {
namespace {

std::filesystem::path DefaultRoot() {
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home)
        return std::filesystem::path(home) / "brisklane";
    if (const char* home = std::getenv("HOME"); home && *home)
        return std::filesystem::path(home) / ".local/share/brisklane";
    // HOME may be missing if the program was not started from a user session.
    const passwd* user = getpwuid(getuid());
    return std::filesystem::path(user && user->pw_dir ? user->pw_dir : "/") / ".local/share/brisklane";
}

std::filesystem::path& TheRoot() {
    static std::filesystem::path& root = *new std::filesystem::path;  // never destroyed: used until the process exits
    return root;
}

}  // namespace

void DataFolder::SetRoot(std::filesystem::path root) {
    std::filesystem::create_directories(root);
    if (access(root.c_str(), W_OK | X_OK) != 0)
        throw std::filesystem::filesystem_error("", root, std::error_code(errno, std::generic_category()));
    TheRoot() = std::filesystem::absolute(root);
}

const std::filesystem::path& DataFolder::Root() {
    if (TheRoot().empty()) SetRoot(DefaultRoot());
    return TheRoot();
}

}  // namespace engine
