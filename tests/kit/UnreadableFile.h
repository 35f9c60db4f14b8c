#pragma once

#include <filesystem>

namespace kit {

// Makes a file unreadable, even for root: replaces it by a link to itself until this object is destroyed.
class UnreadableFile {
public:
    explicit UnreadableFile(std::filesystem::path path)
        : path(std::move(path)), original(this->path.string() + ".held") {
        std::filesystem::rename(this->path, original);
        std::filesystem::create_symlink(this->path.filename(), this->path);
    }
    ~UnreadableFile() { std::filesystem::rename(original, path); }
    bool IsUntouched() const { return std::filesystem::is_symlink(path); }

private:
    const std::filesystem::path path;
    const std::filesystem::path original;
};

}  // namespace kit
