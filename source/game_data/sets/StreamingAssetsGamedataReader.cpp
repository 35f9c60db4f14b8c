/*
 * Looks up files of the built-in set and returns them only if their SHA-1 is the requested one.
 * The manifest is read at its first use and then kept in `manifest`, while objects are read anew
 * each time. A missing manifest is remembered too, as a record with an empty hash.
 */
#include "game_data/sets/StreamingAssetsGamedataReader.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <istream>

#include "engine/core/Digest.h"
#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"
#include "foundation/storage/Paths.h"
#include "game_data/records/PylonException.h"

namespace brisklane {

constexpr const char* manifestFile = "manifest.json";

const std::string& StreamingAssetsGamedataReader::ReadManifestKey() {
    const Manifest& packaged = LoadedManifest();
    if (packaged.hash.empty()) throw NotfoundException("No built-in gamedata available");
    return packaged.hash;
}

std::string StreamingAssetsGamedataReader::Read(const GamedataIdentifier& set) {
    const Manifest& packaged = LoadedManifest();
    // The first test keeps an empty key from matching the empty hash of a missing manifest.
    if (packaged.hash.empty() || packaged.hash != set.Key)
        throw NotfoundException("Built-in manifest hash mismatch, expected " + set.Key + ", got " + packaged.hash);
    return packaged.content;
}

std::string StreamingAssetsGamedataReader::Read(const GamedataObjectIdentifier& object) {
    // Assets are looked up in lower case, so the case of `File` doesn't matter.
    const std::string path = boost::algorithm::to_lower_copy(Paths::Filename(object.File));
    std::optional<std::string> content = TryLoad(path);
    if (!content) throw NotfoundException("Built-in gamedata object not found at path: " + path);
    const std::string hash = Sha1(*content);
    // Another version counts as not found rather than invalid, which lets `DefaultGamedataManager`
    // go on to the server.
    if (hash != object.Hash)
        throw NotfoundException("Built-in gamedata object hash mismatch at path: " + path + ", expected " +
                                object.Hash + ", got " + hash);
    return *std::move(content);
}

// The returned reference stays valid as long as the reader, because `manifest` is set only once.
// This also means that a missing manifest is logged once and not looked for again.
const StreamingAssetsGamedataReader::Manifest& StreamingAssetsGamedataReader::LoadedManifest() {
    if (manifest) return *manifest;
    const std::optional<std::string> content = TryLoad(manifestFile);
    if (!content) log.Error(std::string("No gamedata manifest available at streaming asset path: ") + manifestFile);
    manifest = content ? Manifest{*content, Sha1(*content)} : Manifest();
    return *manifest;
}

// To the callers any failure looks like a missing file. Only unexpected ones are logged here,
// since a missing file is normal for objects that aren't built in.
std::optional<std::string> StreamingAssetsGamedataReader::TryLoad(const std::string& path) const {
    try {
        return Convert::ToBytes(*reader->ReadStream(path));
    } catch (const FileNotFoundException&) {
        return std::nullopt;
    } catch (...) {
        log.Exception(std::current_exception());
        return std::nullopt;
    }
}

}  // namespace brisklane
