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

// The images and videos of campaigns on this device, both built-in and downloaded.
class CreativeCache : public std::enable_shared_from_this<CreativeCache> {
public:
    static constexpr const char* folder = "crosspromo_cache";  // in the data folder

    CreativeCache(Log logger, std::shared_ptr<IStorage> storage);

    Event<const std::string& /*name*/, std::int64_t /*bytes*/, std::chrono::milliseconds> CreativeCached;
    Event<const std::string& /*name*/, const std::string& /*url*/, const std::string& /*error*/> CreativeCacheFailed;

    bool IsLocal(const Creative& creative) const;
    // Returns the path of the file, or its address if it hasn't been downloaded.
    std::string GetCachedCreativeContentSource(const Creative& creative) const;

    // Saves the bytes under a campaign's key. Does nothing if the key is empty.
    Task<> CacheContent(std::string key, std::string bytes, std::stop_token stopped = {});
    // Downloads the campaign's image or video. Returns true if the download has succeeded, now or earlier. Never
    // throws.
    Task<bool> CacheCreativeContent(Campaign campaign);
    // Returns false if no download was running. Cancelled downloads raise no events.
    bool CancelActiveCacheDownloads();
    // The timeout for downloads that start later.
    int CacheRequestTimeoutSeconds() const { return static_cast<int>(requester.Timeout()); }
    void SetCacheRequestTimeoutSeconds(int seconds) { requester.SetTimeout(seconds); }

private:
    void ReportFailure(const std::string& source, const std::string& error, const std::stop_token& stopped);

    Log logger;
    std::shared_ptr<IStorage> storage;
    HttpRequester requester;
    std::set<std::string> downloads;
    std::stop_source stop;
};

}  // namespace brisklane
