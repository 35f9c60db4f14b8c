#include "engine/data/DataFolder.h"

#include <cstdlib>

namespace engine {
namespace {

std::filesystem::path DefaultRoot() {
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home)
        return std::filesystem::path(home) / "brisklane";
    if (const char* home = std::getenv("HOME"); home && *home)
        return std::filesystem::path(home) / ".local/share/brisklane";
    return std::filesystem::temp_directory_path() / "brisklane";
}

std::filesystem::path& TheRoot() {
    static std::filesystem::path& root = *new std::filesystem::path;  // read until the very end
    return root;
}

}  // namespace

void DataFolder::SetRoot(std::filesystem::path root) {
    std::filesystem::create_directories(root);
    TheRoot() = std::filesystem::absolute(root);
}

const std::filesystem::path& DataFolder::Root() {
    if (TheRoot().empty()) SetRoot(DefaultRoot());
    return TheRoot();
}

}  // namespace engine
