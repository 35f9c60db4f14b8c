/*
 * Downloads a file and compares its SHA-1 with the expected one before returning it. The key of
 * the set vouches for the manifest, and the hashes in the manifest vouch for the objects.
 */
#include "game_data/sets/RemoteGamedataReader.h"

#include "engine/core/Digest.h"
#include "game_data/records/PylonException.h"

namespace brisklane {
namespace {

void Check(const std::string& content, const std::string& hash, const std::string& kind) {
    const std::string found = Sha1(content);
    if (found != hash)
        throw ValidationException("Downloaded gamedata " + kind + " had invalid hash, expected: " + hash +
                                  " got: " + found);
}

}  // namespace

Task<std::string> RemoteGamedataReader::Read(GamedataIdentifier set, std::stop_token stop) const {
    const auto address = PylonAddress::OfGamedataManifest(hostname, set.Game, set.Key);
    std::string content = AWAIT(downloader->Download(address, stop));
    // The key is also the expected hash, so it must be resolved already: a reference such as
    // "default" would fail here.
    Check(content, set.Key, "manifest");
    co_return content;
}

Task<std::string> RemoteGamedataReader::Read(GamedataObjectIdentifier object, std::stop_token stop) const {
    const auto address = PylonAddress::OfGamedataObject(hostname, object.Game, object.Set, object.File);
    std::string content = AWAIT(downloader->Download(address, stop));
    // This hash comes from the manifest.
    Check(content, object.Hash, "object");
    co_return content;
}

}  // namespace brisklane
