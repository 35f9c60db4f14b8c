#pragma once

#include <memory>
#include <optional>

#include "foundation/AssetReader.h"
#include "foundation/logging/Log.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Reads the built-in set of game data. Throws NotfoundException if it doesn't contain the file, or only another
// version.
class StreamingAssetsGamedataReader {
public:
    StreamingAssetsGamedataReader(Log log, std::unique_ptr<IAssetReader> reader)
        : log(std::move(log)), reader(std::move(reader)) {}

    const std::string& ReadManifestKey();
    std::string Read(const GamedataIdentifier& set);
    std::string Read(const GamedataObjectIdentifier& object);

private:
    struct Manifest {
        std::string content;
        std::string hash;  // empty if there is no built-in set
    };
    const Manifest& LoadedManifest();
    std::optional<std::string> TryLoad(const std::string& path) const;

    const Log log;
    std::unique_ptr<IAssetReader> reader;
    std::optional<Manifest> manifest;
};

}  // namespace brisklane
