/*
 * Supplies the client manifest from storage, from the app package or from the server. `Load` works
 * locally and prefers the stored text to the packaged one. `Pull` fetches a text, validates it and
 * stores it under the key that `Load` reads, so the next `Load` finds it. Both log a failure
 * together with the client and then rethrow it, which leaves the reaction to the caller.
 */
#include "game_data/DefaultClientManifestManager.h"

#include <istream>

#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"
#include "game_data/records/Validated.h"

namespace brisklane {
namespace {

// Doesn't contain the variant, because only the last downloaded manifest is kept.
std::string StorageKey(const ClientIdentifier& client) {
    // For example "game.1.2.android" for version "1.2". As the version is part of the key, an
    // updated app doesn't find the manifest of its predecessor and starts with the built-in one.
    return client.Game + "." + client.Version + "." + client.Platform;
}

}  // namespace

DefaultClientManifestManager::DefaultClientManifestManager(Log log, std::unique_ptr<IStorage> stored,
                                                           std::unique_ptr<IAssetReader> builtIn,
                                                           std::shared_ptr<const HttpDownloader> downloader,
                                                           std::string hostname)
    : log(std::move(log)),
      stored(std::move(stored)),
      builtIn(std::move(builtIn)),
      downloader(std::move(downloader)),
      hostname(std::move(hostname)) {}

ClientManifest DefaultClientManifestManager::Load(const ClientIdentifier& client) const {
    try {
        const std::optional<std::string> text = ReadStored(client);
        if (!text) return Validated::Read<ClientManifest>(ReadBuiltIn(client));
        // Covers only the stored text. An invalid built-in manifest throws from the line above and
        // deletes nothing.
        try {
            return Validated::Read<ClientManifest>(*text);
        } catch (const PylonException&) {
            stored->Delete(StorageKey(client));  // the next start then uses the built-in one
            throw;
        }
    } catch (const std::exception& error) {
        log.ErrorFormat("Failed loading client manifest for this {} due to {}", client.Text(), error.what());
        throw;
    }
}

// A missing file is the normal state before the first download, so it isn't logged. Other read
// errors are logged, but they also return no text, and `Load` then falls back to the built-in
// manifest.
std::optional<std::string> DefaultClientManifestManager::ReadStored(const ClientIdentifier& client) const {
    try {
        return Convert::ToBytes(*stored->ReadStream(StorageKey(client)));
    } catch (const FileNotFoundException&) {
        return std::nullopt;
    } catch (const std::exception& error) {
        log.WarningFormat("Can't read the stored client manifest: {}", error.what());
        return std::nullopt;
    }
}

std::string DefaultClientManifestManager::ReadBuiltIn(const ClientIdentifier& client) const {
    try {
        return builtIn->ReadString("manifest.json");
    } catch (const Exception&) {
        // Keeps the original error as the cause, which is only available inside this handler.
        throw NotfoundException("Client manifest not found streaming assets: " + client.Text(),
                                std::current_exception());
    }
}

Task<ClientManifest> DefaultClientManifestManager::Pull(ClientIdentifier client, std::stop_token stop) const {
    try {
        // Awaited here and not passed on as a task, because otherwise the `try` block would be
        // left before the download could fail.
        co_return AWAIT(PullAndStore(client, stop));
    } catch (const std::exception& error) {
        log.ErrorFormat("Failed pulling client manifest for this {} due to {}", client.Text(), error.what());
        throw;
    }
}

Task<ClientManifest> DefaultClientManifestManager::PullAndStore(ClientIdentifier client, std::stop_token stop) const {
    const std::string text = AWAIT(PullAnyVersion(client, stop));
    // Validates before writing: an invalid text throws here, and the manifest stored earlier stays
    // as it was.
    ClientManifest manifest = Validated::Read<ClientManifest>(text);
    const std::unique_ptr<std::istream> stream = Convert::ToStream(text);
    AWAIT(stored->WriteTransactional(StorageKey(client), *stream, stop));
    co_return manifest;
}

// Only a variant that the server doesn't know leads to a second request. Other errors, such as a
// lost connection, go to the caller at once. Without a downloader, the built-in text takes the
// same way through `PullAndStore` and is stored, too.
Task<std::string> DefaultClientManifestManager::PullAnyVersion(ClientIdentifier client, std::stop_token stop) const {
    if (!downloader) co_return ReadBuiltIn(client);
    if (client.IsVariant()) {
        try {
            const auto address = PylonAddress::OfClientManifest(hostname, client);
            co_return AWAIT(downloader->Download(address, stop));
        } catch (const NotfoundException&) {
            log.Warning("Failed pulling client manifest with variant: " + client.Variant +
                        ", will retry without variant");
        }
    }
    // Stands after the handler because C++ doesn't allow `co_await` inside a `catch` block.
    const auto address = PylonAddress::OfClientManifest(hostname, client.WithoutVariant());
    co_return AWAIT(downloader->Download(address, stop));
}

}  // namespace brisklane
