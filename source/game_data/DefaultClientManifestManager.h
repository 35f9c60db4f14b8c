#pragma once

#include <memory>
#include <optional>
#include <string>

#include "foundation/AssetReader.h"
#include "foundation/storage/IStorage.h"
#include "game_data/HttpDownloader.h"
#include "game_data/records/ClientManifest.h"

namespace brisklane {

class DefaultClientManifestManager {
public:
    // Without a downloader, `Pull` reads the built-in manifest.
    DefaultClientManifestManager(Log log, std::unique_ptr<IStorage> stored, std::unique_ptr<IAssetReader> builtIn,
                                 std::shared_ptr<const HttpDownloader> downloader, std::string hostname);

    // Returns the manifest that was downloaded last, or the built-in one. If the downloaded one is invalid, deletes it
    // and throws.
    ClientManifest Load(const ClientIdentifier& client) const;
    // Downloads the manifest, and stores it if it is valid. If the server doesn't know the variant, downloads the
    // default manifest.
    Task<ClientManifest> Pull(ClientIdentifier client, std::stop_token stop) const;

private:
    std::optional<std::string> ReadStored(const ClientIdentifier& client) const;
    std::string ReadBuiltIn(const ClientIdentifier& client) const;
    Task<std::string> PullAnyVersion(ClientIdentifier client, std::stop_token stop) const;
    Task<ClientManifest> PullAndStore(ClientIdentifier client, std::stop_token stop) const;

    const Log log;
    std::unique_ptr<IStorage> stored;
    std::unique_ptr<IAssetReader> builtIn;
    const std::shared_ptr<const HttpDownloader> downloader;
    const std::string hostname;
};

}  // namespace brisklane
