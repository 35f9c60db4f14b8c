#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>
#include <utility>

namespace engine {

// A new folder that is deleted with all its contents when this object is destroyed.
class TemporaryFolder {
public:
    TemporaryFolder() = default;
    // Takes over an existing folder.
    explicit TemporaryFolder(std::filesystem::path taken) : path(std::move(taken)) {}
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path path = [] {
        std::string place = (std::filesystem::temp_directory_path() / "brisklane-XXXXXX").string();
        if (!mkdtemp(place.data())) throw std::system_error(errno, std::generic_category(), place);
        return place;
    }();
};

}  // namespace engine
