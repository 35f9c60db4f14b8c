#include "engine/data/Bundles.h"

#include <algorithm>
#include <charconv>
#include <list>
#include <zlib.h>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"

namespace engine {
namespace {

constexpr std::string_view opening = "brisklane bundle 1\n";
constexpr long maxSilence = 10;  // seconds; players wait for some bundles before they can play

using Files = Bundles::Files;

std::filesystem::path CacheFile(const std::string& address, std::uint32_t version) {
    return DataFolder::Root() / "bundles" / fmt::format("{}_{}", Sha1(address), version);
}

Files VerifyAndUnpack(std::string_view packed, std::uint32_t checksum) {
    const std::uint32_t found = checksum == 0 ? 0 : Bundles::Checksum(packed);
    if (found != checksum) throw Exception(fmt::format("CRC mismatch: expected {:08x}, not {:08x}", checksum, found));
    return Bundles::Unpack(packed);
}

std::optional<Files> FromCache(const std::filesystem::path& file, std::uint32_t checksum) {
    try {
        const std::optional<std::string> packed = ReadFile(file);
        if (!packed) return std::nullopt;
        return VerifyAndUnpack(*packed, checksum);
    } catch (const std::exception& error) {
        LogWarning("Can't use a cached bundle: {}", error.what());
        return std::nullopt;
    }
}

// Reads a bundle that ships with the game. Its folder has the last part of the address as its name.
std::optional<Files> FromContent(std::string_view address) {
    const std::string_view name = address.substr(address.rfind('/') + 1);
    const auto folder = Content::Locate(fmt::format("bundles/{}", name));
    if (name.empty() || !folder || !std::filesystem::is_directory(*folder)) return std::nullopt;
    Files files;
    for (const auto& entry : std::filesystem::directory_iterator(*folder))
        if (auto bytes = ReadFile(entry)) files[entry.path().filename().string()] = std::move(*bytes);
    return files;
}

Task<> Fetch(std::string address, std::filesystem::path file, std::uint32_t checksum,
             std::shared_ptr<std::atomic<std::int64_t>> received) {
    HttpClient client;
    HttpResponse response = AWAIT(client.Send(
        {.Uri = address, .Received = received, .MaxSize = HttpRequest::maxDownloadSize, .MaxSilence = maxSilence}));
    if (!response.IsSuccess()) throw Exception(fmt::format("HTTP/1.1 {} {}", response.Status, response.ReasonPhrase));
    AWAIT(RunOnWorker([file = std::move(file), packed = std::move(response.Content), checksum] {
        VerifyAndUnpack(packed, checksum);
        ReplaceFile(file, packed);
    }));
}

std::map<std::filesystem::path, BundleDownload>& Running() {
    static auto& running = *new std::map<std::filesystem::path, BundleDownload>;
    return running;
}
std::list<std::unique_ptr<Bundle>>& Loaded() {
    static auto& loaded = *new std::list<std::unique_ptr<Bundle>>;
    return loaded;
}

}  // namespace

Bundle::Bundle(Bundles::Files files) : files(std::move(files)) {}

std::optional<std::string> Bundle::Text(std::string_view name) const {
    for (const char* extension : {".json", ".txt", ".xml"})
        if (const std::string* file = File(std::string(name) + extension)) return *file;
    return std::nullopt;
}

const std::string* Bundle::File(std::string_view name) const {
    const auto found = files.find(name);
    return found == files.end() ? nullptr : &found->second;
}

Task<WeakRef<Bundle>> Bundles::Load(std::string address, std::uint32_t version, std::uint32_t checksum) {
    const std::filesystem::path file = CacheFile(address, version);
    std::optional<Files> files = FromContent(address);
    if (!files) files = AWAIT(RunOnWorker([file, checksum] { return FromCache(file, checksum); }));
    if (!files) {
        const BundleDownload download = Download(address, version, checksum);
        co_await download.Done;
        files = AWAIT(RunOnWorker([file, checksum] {
            const std::optional<std::string> packed = ReadFile(file);
            if (!packed) throw Exception("the downloaded bundle is missing from the cache");
            return VerifyAndUnpack(*packed, checksum);  // the download may have started without a checksum
        }));
    }
    Loaded().push_back(std::make_unique<Bundle>(std::move(*files)));
    co_return WeakRef<Bundle>(Loaded().back().get());
}

void Bundles::Unload(WeakRef<Bundle> bundle) {
    if (!bundle) return;
    std::erase_if(Loaded(), [&bundle](const auto& one) { return one.get() == bundle.Get(); });
}

bool Bundles::IsCached(const std::string& address, std::uint32_t version) {
    return std::filesystem::exists(CacheFile(address, version));
}

BundleDownload Bundles::Download(const std::string& address, std::uint32_t version, std::uint32_t checksum) {
    const std::filesystem::path file = CacheFile(address, version);
    const auto running = Running().find(file);
    if (running != Running().end() && !running->second.Done.IsDone()) return running->second;
    auto received = std::make_shared<std::atomic<std::int64_t>>(0);
    const BundleDownload download{Fetch(address, file, checksum, received), received};
    Running().insert_or_assign(file, download);
    return download;
}

std::string Bundles::Pack(const std::map<std::string, std::string>& files) {
    std::string packed(opening);
    for (const auto& [name, bytes] : files) packed += fmt::format("{} {}\n{}", bytes.size(), name, bytes);
    return packed;
}

// The format: an opening line, and for each file a line "SIZE NAME" followed by its bytes.
Bundles::Files Bundles::Unpack(std::string_view packed) {
    const auto broken = [] { return FormatException("the bundle is invalid or damaged"); };
    if (!packed.starts_with(opening)) throw broken();
    packed.remove_prefix(opening.size());
    Files files;
    while (!packed.empty()) {
        const std::size_t lineEnd = packed.find('\n');
        if (lineEnd == packed.npos) throw broken();
        const std::string_view line = packed.substr(0, lineEnd);
        std::size_t size = 0;
        const auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), size);
        packed.remove_prefix(lineEnd + 1);
        if (error != std::errc() || end == line.data() + line.size() || *end != ' ' || size > packed.size())
            throw broken();
        files[std::string(end + 1, line.data() + line.size())] = packed.substr(0, size);
        packed.remove_prefix(size);
    }
    return files;
}

std::uint32_t Bundles::Checksum(std::string_view packed) {
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const unsigned char*>(packed.data()), packed.size()));
}

}  // namespace engine
