#pragma once

#include <filesystem>

namespace kit {

// Makes a file unreadable, even for root: replaces it by a link to itself until this object is destroyed.
class UnreadableFile {
public:
    explicit UnreadableFile(std::filesystem::path path) : path(std::move(path)), held(this->path.string() + ".held") {
        std::filesystem::rename(this->path, held);
        std::filesystem::create_symlink(this->path.filename(), this->path);
    }
    ~UnreadableFile() { std::filesystem::rename(held, path); }
    bool IsUntouched() const { return std::filesystem::is_symlink(path); }

private:
    const std::filesystem::path path;
    const std::filesystem::path held;
};

}  // namespace kit
