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

// Files that came in one piece from a server. References to it are none once it is unloaded.
class Bundle : public WeakRefTarget {
public:
    explicit Bundle(std::map<std::string, std::string, std::less<>> files) : files(std::move(files)) {}

    // A text by its name without extension.
    std::optional<std::string> Text(std::string_view name) const;
    // Any file by its whole name, for those who make pictures and templates of it.
    const std::string* File(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> files;
};

// A bundle on its way into the cache. It goes on when nobody waits any more; asking again joins it.
struct BundleDownload {
    Task<> Done;
    std::shared_ptr<std::atomic<std::int64_t>> Received;
};

// Bundles by address and version. What the game ships with comes from its content, what was once downloaded from the
// data folder, also offline.
class Bundles {
public:
    // Fails with the reason as its message. A checksum (CRC-32 of the whole) other than 0 is verified.
    static Task<WeakRef<Bundle>> Load(std::string address, std::uint32_t version, std::uint32_t checksum);
    static void Unload(WeakRef<Bundle> bundle);

    static bool IsCached(const std::string& address, std::uint32_t version);
    static BundleDownload Download(const std::string& address, std::uint32_t version, std::uint32_t checksum);

    // The form in which a bundle travels and is kept. What is none is a FormatException.
    using Files = std::map<std::string, std::string, std::less<>>;
    static std::string Pack(const std::map<std::string, std::string>& files);
    static Files Unpack(std::string_view packed);
    static std::uint32_t Checksum(std::string_view packed);
};

}  // namespace engine
