#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Task.h"
#include "engine/core/WeakRef.h"

namespace engine {

// A set of files that is downloaded in one piece. References to it become null when it is unloaded.
class Bundle : public WeakRefTarget {
public:
    explicit Bundle(std::map<std::string, std::string, std::less<>> files);

    // `name` without the extension.
    std::optional<std::string> Text(std::string_view name) const;
    // `name` with the extension. Returns `nullptr` if there is no such file.
    const std::string* File(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> files;
};

// A download of a bundle into the cache. It continues even if nobody waits for it. Requesting the same bundle again
// joins the running download.
struct BundleDownload {
    Task<> Done;
    std::shared_ptr<std::atomic<std::int64_t>> Received;
};

// Loads bundles by address and version. Bundles that ship with the game are read from its content. Others are
// downloaded once, and are then available offline.
class Bundles {
public:
    // Checks the CRC-32 of a downloaded bundle, unless `checksum` is 0. The bundle stays in memory until Unload.
    static Task<WeakRef<Bundle>> Load(std::string address, std::uint32_t version, std::uint32_t checksum);
    static void Unload(WeakRef<Bundle> bundle);

    static bool IsCached(const std::string& address, std::uint32_t version);
    static BundleDownload Download(const std::string& address, std::uint32_t version, std::uint32_t checksum);

    // The format in which bundles are sent and stored. Unpack throws FormatException if a bundle is invalid.
    using Files = std::map<std::string, std::string, std::less<>>;
    static std::string Pack(const std::map<std::string, std::string>& files);
    static Files Unpack(std::string_view packed);
    static std::uint32_t Checksum(std::string_view packed);
};

}  // namespace engine
