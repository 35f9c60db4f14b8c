#pragma once

#include <filesystem>

namespace kit {

// Keeps a file from being read for as long as it lives, from root too: a link to itself lies in its place.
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
