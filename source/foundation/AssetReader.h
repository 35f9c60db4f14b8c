#pragma once

#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

namespace brisklane {

// Reads files from the game's content. Paths are relative to a folder of the content.
class IAssetReader {
public:
    virtual ~IAssetReader() = default;
    virtual bool FileExists(std::string_view path) const = 0;
    // If the file doesn't exist, these functions throw FileNotFoundException or DirectoryNotFoundException.
    virtual std::unique_ptr<std::istream> ReadStream(std::string_view path) const = 0;
    virtual std::string ReadString(std::string_view path) const = 0;
};

class AssetReader : public IAssetReader {
public:
    explicit AssetReader(std::string root) : root(std::move(root)) {}
    static AssetReader MakeScoped(std::string path) { return AssetReader(std::move(path)); }
    AssetReader ScopeTo(std::string_view path) const { return AssetReader(PathTo(path)); }

    // If `path` starts with "/", it's relative to the top of the content.
    std::string PathTo(std::string_view path) const;
    bool FileExists(std::string_view path) const override;
    std::unique_ptr<std::istream> ReadStream(std::string_view path) const override;
    std::string ReadString(std::string_view path) const override;

private:
    std::string root;
};

}  // namespace brisklane
