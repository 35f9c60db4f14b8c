/*
 * Keeps manifests and objects in two separate storages, with file names derived from their hashes.
 * Reading computes the SHA-1 again and compares it, so damage is noticed at the next read. Writing
 * doesn't check the content, so callers must pass text that matches the identifier.
 */
#include "game_data/sets/StoredGamedataReadWriter.h"

#include <istream>

#include "engine/core/Digest.h"
#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"
#include "game_data/records/PylonException.h"

namespace brisklane {
namespace {

// Doesn't contain the set, so that sets with the same file share it.
std::string ObjectKey(const GamedataObjectIdentifier& object) { return object.Hash + "-" + object.Name; }

std::string ReadChecked(IStorage& storage, const std::string& key, const std::string& hash, const std::string& what) {
    std::string content;
    try {
        content = Convert::ToBytes(*storage.ReadStream(key));
    } catch (const FileNotFoundException&) {
        // Callers tell a missing file from other errors by this type. The original exception goes
        // along as the cause; other storage errors pass unchanged.
        throw NotfoundException("Stored gamedata " + what, std::current_exception());
    }
    if (Sha1(content) != hash) throw ValidationException("Stored gamedata is damaged: " + key);
    return content;
}

// The storage gets the stream by reference, so the stream has to live until the write has ended.
// This coroutine owns it, and takes its parameters by value for the same reason.
Task<> WriteWhole(std::shared_ptr<IStorage> storage, std::string key, std::string content, std::stop_token stop) {
    const std::unique_ptr<std::istream> stream = Convert::ToStream(std::move(content));
    AWAIT(storage->WriteTransactional(key, *stream, std::move(stop)));
}

}  // namespace

std::string StoredGamedataReadWriter::Read(const GamedataIdentifier& set) const {
    // The key of a set is both the file name and the expected hash.
    return ReadChecked(*manifests, set.Key, set.Key, "manifest not found: " + set.Text());
}

std::string StoredGamedataReadWriter::Read(const GamedataObjectIdentifier& object) const {
    // An object with hash "ab12" and name "levels" is stored as "ab12-levels", but only "ab12" is
    // compared with the content.
    return ReadChecked(*objects, ObjectKey(object), object.Hash, "object not found: " + object.Text());
}

Task<> StoredGamedataReadWriter::Write(GamedataIdentifier set, std::string content, std::stop_token stop) const {
    return WriteWhole(manifests, set.Key, std::move(content), std::move(stop));
}

Task<> StoredGamedataReadWriter::Write(GamedataObjectIdentifier object, std::string content,
                                       std::stop_token stop) const {
    return WriteWhole(objects, ObjectKey(object), std::move(content), std::move(stop));
}

// An empty list deletes all manifests.
Task<> StoredGamedataReadWriter::PruneManifests(const std::vector<GamedataIdentifier>& kept,
                                                std::stop_token stop) const {
    std::vector<std::string> keys;
    for (const GamedataIdentifier& set : kept) keys.push_back(set.Key);
    return manifests->Prune(std::move(keys), std::move(stop));
}

Task<> StoredGamedataReadWriter::PruneObjects(const std::vector<GamedataObjectIdentifier>& kept,
                                              std::stop_token stop) const {
    std::vector<std::string> keys;
    // These must be the same keys that `Write` uses, or files that should be kept would be
    // deleted.
    for (const GamedataObjectIdentifier& object : kept) keys.push_back(ObjectKey(object));
    return objects->Prune(std::move(keys), std::move(stop));
}

}  // namespace brisklane
