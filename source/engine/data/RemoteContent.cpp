/*
 * Finds the content for a key and reads it, either from the shipped folder or from a pack. Size,
 * download and reading all start with PackOf, which asks the catalogue first, so a listed pack
 * wins over a shipped file with the same key. The catalogue is read and parsed again for each
 * lookup. Bundles does the downloading, caching and loading.
 */
#include "engine/data/RemoteContent.h"

#include <algorithm>

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/core/Singleton.h"

namespace engine {
namespace {

struct Pack {
    std::string Address;
    std::uint32_t Version = 0;
    std::uint32_t Checksum = 0;
    std::int64_t Size = 0;
    std::vector<std::string> Keys;
};
BOOST_DESCRIBE_STRUCT(Pack, (), (Address, Version, Checksum, Size, Keys))

bool initialised = false;
const OnProcessReset forget([] { initialised = false; });

std::vector<Pack> Catalogue() {
    const auto text = Content::Read("remote/catalogue.json");
    return text ? FromJson<std::vector<Pack>>(*text) : std::vector<Pack>();
}

std::optional<Pack> FindPack(const std::string& key) {
    // The loop owns this copy of the catalogue, so the match can be moved out.
    for (Pack& pack : Catalogue())
        if (std::find(pack.Keys.begin(), pack.Keys.end(), key) != pack.Keys.end()) return std::move(pack);
    return std::nullopt;
}

// Returns std::nullopt if the key ships with the game.
std::optional<Pack> PackOf(const std::string& key) {
    if (auto pack = FindPack(key)) return pack;
    // A shipped file with another extension is not found here, so a new file type must be added to
    // this list.
    for (const char* extension : {".json", ".txt", ".xml", ".png", ".ogv"})
        if (Content::Exists("remote/" + key + extension)) return std::nullopt;
    throw ArgumentException("No content has the key \"" + key + "\".");
}

}  // namespace

Task<> RemoteContent::Initialise() {
    initialised = true;
    return FinishedTask();
}
bool RemoteContent::IsInitialised() { return initialised; }

bool RemoteContent::Contains(const std::string& key, const std::string& extension) {
    return Content::Exists("remote/" + key + extension) || FindPack(key);
}

Task<std::int64_t> RemoteContent::DownloadSize(std::string key) {
    const auto pack = PackOf(key);
    co_return pack && !Bundles::IsCached(pack->Address, pack->Version) ? pack->Size : std::int64_t{0};
}

float RemoteContent::Download::Fraction() const {
    if (Done.IsDone() || Size <= 0) return Done.IsDone() ? 1.0f : 0.0f;
    // The size is above 0 here. 50 of 200 bytes give 0.25, and 300 of 200 still give 1.
    return std::min(1.0f, static_cast<float>(*Received) / static_cast<float>(Size));
}

RemoteContent::Download RemoteContent::DownloadKey(const std::string& key) {
    // This is no coroutine, so an unknown key throws at the call and not through Done.
    const auto pack = PackOf(key);
    if (!pack || Bundles::IsCached(pack->Address, pack->Version))
        return {FinishedTask(), 0, std::make_shared<std::atomic<std::int64_t>>(0)};
    const BundleDownload download = Bundles::Download(pack->Address, pack->Version, pack->Checksum);
    return {download.Done, pack->Size, download.Received};
}

// Both strings are taken by value, because they are used after the wait, when the caller's may be
// gone.
Task<std::string> RemoteContent::ReadFile(std::string key, std::string extension) {
    const std::string name = key + extension;
    const auto pack = PackOf(key);
    if (!pack) {
        const auto bytes = Content::Read("remote/" + name);
        if (!bytes) throw ArgumentException("No content has the name \"" + name + "\".");
        co_return *bytes;
    }
    const WeakRef<Bundle> bundle = AWAIT(Bundles::Load(pack->Address, pack->Version, pack->Checksum));
    const std::string* file = bundle->File(name);
    // The text is copied before Unload, since the pointer may not outlive the bundle. The error
    // comes after Unload, so that a missing file doesn't leave the bundle loaded.
    const std::optional<std::string> bytes = file ? std::optional(*file) : std::nullopt;
    Bundles::Unload(bundle);
    if (!bytes) throw ArgumentException("The pack of \"" + key + "\" doesn't contain \"" + name + "\".");
    co_return *bytes;
}

}  // namespace engine
