#pragma once

#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

namespace brisklane {

// Reads the files that ship with the game, below a folder of their own.
class IAssetReader {
public:
    virtual ~IAssetReader() = default;
    virtual bool FileExists(std::string_view path) const = 0;
    // These fail with FileNotFoundException or DirectoryNotFoundException.
    virtual std::unique_ptr<std::istream> ReadStream(std::string_view path) const = 0;
    virtual std::string ReadString(std::string_view path) const = 0;
};

class AssetReader : public IAssetReader {
public:
    // The root is a folder of the content.
    explicit AssetReader(std::string root) : root(std::move(root)) {}
    static AssetReader MakeScoped(std::string path) { return AssetReader(std::move(path)); }
    AssetReader ScopeTo(std::string_view path) const { return AssetReader(PathTo(path)); }

    // A path that starts with "/" counts from the top of the content.
    std::string PathTo(std::string_view path) const;
    bool FileExists(std::string_view path) const override;
    std::unique_ptr<std::istream> ReadStream(std::string_view path) const override;
    std::string ReadString(std::string_view path) const override;

private:
    std::string root;
};

}  // namespace brisklane
