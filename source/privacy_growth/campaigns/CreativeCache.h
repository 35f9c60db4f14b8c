#pragma once

#include <chrono>
#include <memory>
#include <set>
#include <string>

#include "engine/core/Event.h"
#include "engine/data/Files.h"
#include "foundation/network/HttpRequester.h"
#include "foundation/storage/IStorage.h"
#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

class MissingMediaException : public FileNotFoundException {
public:
    explicit MissingMediaException(const std::string& fileName)
        : FileNotFoundException("Embedded creative media not found: " + fileName, fileName) {}
};

// The pictures and films of campaigns on this device: those that ship with the game, and those that were downloaded.
class CreativeCache : public std::enable_shared_from_this<CreativeCache> {
public:
    static constexpr const char* folder = "crosspromo_cache";  // of the data folder

    CreativeCache(Log logger, std::shared_ptr<IStorage> storage);

    Event<const std::string& /*name*/, std::int64_t /*bytes*/, std::chrono::milliseconds> CreativeCached;
    Event<const std::string& /*name*/, const std::string& /*url*/, const std::string& /*error*/> CreativeCacheFailed;

    bool IsLocal(const Creative& creative) const;
    // Where to load it from: a file, or its address while it is not here.
    std::string GetCachedCreativeContentSource(const Creative& creative) const;

    // Keeps the bytes under a campaign's key; without a key it does nothing.
    Task<> CacheContent(std::string key, std::string bytes, std::stop_token stopped = {});
    // Downloads the campaign's picture or film. Answers whether it is on the device now; never fails.
    Task<bool> CacheCreativeContent(Campaign campaign);
    // False when no download was running. Nobody hears of the cancelled ones any more.
    bool CancelActiveCacheDownloads();
    // For downloads that start from now on.
    int CacheRequestTimeoutSeconds() const { return static_cast<int>(requester.Timeout()); }
    void SetCacheRequestTimeoutSeconds(int seconds) { requester.SetTimeout(seconds); }

private:
    void TellFailure(const std::string& source, const std::string& error, const std::stop_token& stopped);

    Log logger;
    std::shared_ptr<IStorage> storage;
    HttpRequester requester;
    std::set<std::string> downloads;  // keys
    std::stop_source stop;
};

}  // namespace brisklane
