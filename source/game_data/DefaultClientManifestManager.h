#pragma once

#include <memory>
#include <optional>
#include <string>

#include "foundation/AssetReader.h"
#include "foundation/storage/IStorage.h"
#include "game_data/HttpDownloader.h"
#include "game_data/records/ClientManifest.h"

namespace brisklane {

// The client manifest: on the device, in the package, and at the service.
class DefaultClientManifestManager {
public:
    // Without a downloader, the package takes the service's place.
    DefaultClientManifestManager(Log log, std::unique_ptr<IStorage> stored, std::unique_ptr<IAssetReader> builtIn,
                                 std::shared_ptr<const HttpDownloader> downloader, std::string hostname);

    // The one pulled last, else the packaged one.
    ClientManifest Load(const ClientIdentifier& client) const;
    // The service's, which is stored once it is found to be sound. A variant that the service doesn't know falls back
    // to the default one.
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
