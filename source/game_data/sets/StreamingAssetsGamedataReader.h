#pragma once

#include <memory>
#include <optional>

#include "foundation/AssetReader.h"
#include "foundation/logging/Log.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// The one set that the game ships with. NotfoundException for what isn't in it, or differs from what is asked for.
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
        std::string hash;  // empty without a packaged set
    };
    const Manifest& LoadedManifest();
    std::optional<std::string> TryLoad(const std::string& path) const;

    const Log log;
    std::unique_ptr<IAssetReader> reader;
    std::optional<Manifest> manifest;
};

}  // namespace brisklane
