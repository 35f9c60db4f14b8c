/*
 * Declares an asset reader that wraps another one and changes only the content, so it can be used
 * wherever an `IAssetReader` is expected.
 */
#pragma once

#include <memory>

#include "foundation/AssetReader.h"

namespace brisklane {

class EncryptedAssetsReader : public IAssetReader {
public:
    explicit EncryptedAssetsReader(std::unique_ptr<IAssetReader> reader) : reader(std::move(reader)) {}

    bool FileExists(std::string_view path) const override { return reader->FileExists(path); }
    std::unique_ptr<std::istream> ReadStream(std::string_view path) const override;
    std::string ReadString(std::string_view path) const override;

private:
    // Owned by this object.
    const std::unique_ptr<IAssetReader> reader;
};

}  // namespace brisklane
