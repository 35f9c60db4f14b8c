/*
 * Downloads the images and videos of campaigns into storage and finds the place from which a
 * creative can be played. CacheCreativeContent notes the key in `downloads`, requests the file,
 * stores it through CacheContent and raises CreativeCached or CreativeCacheFailed. Cancelling ends
 * the running downloads through their shared stop source and replaces it for later ones.
 */
#include "privacy_growth/campaigns/CreativeCache.h"

#include <fmt/core.h>

#include "engine/core/Content.h"
#include "engine/data/DataFolder.h"
#include "foundation/network/StatusName.h"
#include "foundation/storage/Convert.h"
#include "foundation/storage/Paths.h"

namespace brisklane {
namespace {

constexpr HttpRequester::Configuration downloadConfiguration{.Timeout = 60};
constexpr const char* embeddedFolder = "crosspromo/embedded/";

std::string KeyOf(const std::string& source) { return Paths::Filename(source); }
// Without a slash, rfind returns npos, and adding 1 wraps it to 0, so the whole text is the name.
std::string NameOf(const std::string& source) { return source.substr(source.rfind('/') + 1); }

}  // namespace

CreativeCache::CreativeCache(Log logger, std::shared_ptr<IStorage> storage)
    : logger(logger), storage(std::move(storage)), requester(logger, downloadConfiguration) {}

bool CreativeCache::IsLocal(const Creative& creative) const {
    return creative.Embedded || storage->Exists(KeyOf(creative.Source));
}

std::string CreativeCache::GetCachedCreativeContentSource(const Creative& creative) const {
    if (creative.Source.empty()) return {};
    if (creative.Embedded) {
        const std::string path = embeddedFolder + creative.Source;
        const auto file = Content::Locate(path);
        if (!file) throw MissingMediaException(path);
        return file->string();
    }
    const std::string key = KeyOf(creative.Source);
    // The path is right only if `storage` keeps its files in `folder` inside the data folder.
    return storage->Exists(key) ? (DataFolder::Root() / folder / key).string() : creative.Source;
}

Task<> CreativeCache::CacheContent(std::string key, std::string bytes, std::stop_token stopped) {
    if (key.empty()) co_return;
    // The stream must stay in a local variable, because the write uses it by reference until it
    // has finished.
    const auto stream = Convert::ToStream(std::move(bytes));
    AWAIT(storage->WriteTransactional(key, *stream, stopped));
}

// The campaign must have a creative. It is passed by value because the caller's copy may be gone
// before the download ends.
Task<bool> CreativeCache::CacheCreativeContent(Campaign campaign) {
    const std::string source = campaign.Creative->Source;
    const std::string key = KeyOf(source);
    // A second call during a download of the same file returns false at once and doesn't wait for
    // the first.
    if (source.empty() || campaign.Creative->Embedded || campaign.IsInControlGroup || downloads.contains(key))
        co_return false;
    if (storage->Exists(key)) co_return true;

    // Keeps the cache alive during the waits, even if its owner lets go of it.
    const auto self = shared_from_this();
    // Taken before the first wait, because CancelActiveCacheDownloads replaces `stop`. A later
    // look at the member would give the token of newer downloads.
    const std::stop_token stopped = stop.get_token();
    const double since = Clock::RealTime();
    downloads.insert(key);
    // Names the step in progress, so that the general catch block below can report which one
    // failed.
    std::string error = "request failed";
    bool isCached = false;
    try {
        const HttpResponse response =
            AWAIT(requester.Request({.Uri = source, .MaxSize = HttpRequest::maxDownloadSize}, stopped));
        if (!response.IsSuccess()) {
            error = fmt::format("request failed with status code '{}'", StatusName(response.Status));
            throw InvalidOperationException(response.ReasonPhrase);
        }
        error = "failed to cache";
        AWAIT(CacheContent(key, response.Content, stopped));
        isCached = true;
        const auto elapsed = std::chrono::duration<double>(Clock::RealTime() - since);
        CreativeCached(NameOf(source), std::ssize(response.Content),
                       std::chrono::duration_cast<std::chrono::milliseconds>(elapsed));
    } catch (const TimeoutException&) {
        ReportFailure(source, "request timed out", stopped);
    } catch (const std::exception&) {
        ReportFailure(source, error, stopped);
    }
    // If this download was cancelled, the same one may have started again.
    if (!stopped.stop_requested()) downloads.erase(key);
    co_return isCached;
}

// Reports the exception that is being handled. Call this only inside a catch block.
void CreativeCache::ReportFailure(const std::string& source, const std::string& error, const std::stop_token& stopped) {
    if (stopped.stop_requested()) return;
    logger.ErrorFormat("{}: {}", error, Describe(std::current_exception()));
    CreativeCacheFailed(NameOf(source), source, error);
}

bool CreativeCache::CancelActiveCacheDownloads() {
    if (downloads.empty()) return false;
    // A stop source can't be reset, so later downloads need a new one; with the old one they would
    // be cancelled from the start.
    std::exchange(stop, {}).request_stop();
    // Cancelled downloads leave their keys alone, so the keys are removed here. Otherwise the same
    // files couldn't be requested again.
    downloads.clear();
    return true;
}

}  // namespace brisklane
