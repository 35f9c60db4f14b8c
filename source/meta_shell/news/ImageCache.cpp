/*
 * Loads web images through a file store and puts them into scene images. A request first looks for
 * a running download of the same file, then reads the stored file, and only then asks the server.
 * Valid replies are written to disk as received, under a name derived from the address. Failures
 * end as an empty sprite and a log entry, not as an exception from the loading task.
 */
#include "meta_shell/news/ImageCache.h"

#include <boost/locale/encoding_utf.hpp>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/draw/Image.h"
#include "game/utilities/Utility.h"

namespace brisklane {

using namespace engine;

namespace {

// Don't change this function: it names the files of images that players have already stored.
std::int32_t HashOf(const std::string& text) {
    // Two running values take turns: units at even positions change the first, those at odd
    // positions the second. For "a", the first becomes 5381 * 33 ^ 97 = 177604 and the second
    // stays 5381.
    std::uint32_t halves[] = {5381, 5381};
    std::size_t index = 0;
    // The hash runs over UTF-16 units, not bytes, so a character outside ASCII gives a different
    // name than a loop over the UTF-8 text would.
    for (const char16_t unit : boost::locale::conv::utf_to_utf<char16_t>(text)) {
        std::uint32_t& half = halves[index++ % 2];
        half = half * 33 ^ unit;
    }
    // Unsigned arithmetic wraps at 32 bits by definition. The cast can give a negative number, so
    // file names may begin with a minus sign.
    return static_cast<std::int32_t>(halves[0] + halves[1] * 1566083941);
}

Sprite ReadCached(const std::string& url, const std::filesystem::path& file) {
    if (std::filesystem::exists(file)) LogInfo("TRYING FROM CACHE {}  file file://{}", url, file.string());
    try {
        return Util::GetSprFromPath(file);
    } catch (const std::exception&) {
        // An unreadable file counts as not stored, so the caller goes on to download it again.
        LogCurrentException("reading a stored image");
    }
    return {};
}

// Takes both parameters by value, because the coroutine can outlive the caller's strings while it
// waits for the reply.
Task<Sprite> ReadOrDownload(std::string url, std::filesystem::path file) {
    if (const Sprite cached = ReadCached(url, file)) {
        LogInfo("SUCCESS CACHE LOAD OF file://{}", file.string());
        co_return cached;
    }
    try {
        HttpClient client;
        const HttpResponse response = AWAIT(client.Send({.Uri = url}));
        const Sprite picture = response.IsSuccess() ? Sprite::FromImage(response.Content) : Sprite();
        // Don't store a login page or an error page, because it would never be replaced by the image.
        if (!picture) throw InvalidOperationException("The reply is not an image");
        LogInfo("SAVING DOWNLOAD  {} to {}", url, file.string());
        // Stores the bytes of the reply, not the decoded sprite, and only after they have proved
        // to be an image.
        ReplaceFile(file, response.Content);
        LogInfo("SAVING DONE  {} to {}", url, file.string());
        co_return picture;
    } catch (const std::exception&) {
        LogCurrentException("Unable to loaded " + url);
    }
    co_return Sprite();
}

// Running downloads, by the file in which they are stored.
std::map<std::filesystem::path, Task<Sprite>> downloads;
const OnProcessReset forget([] { downloads.clear(); });

Task<bool> Show(WeakRef<Image> image, Task<Sprite> loading) {
    const Sprite picture = co_await loading;
    if (!picture) co_return false;
    // The image may have been destroyed during the download. The result is still true then,
    // because it tells whether the picture was loaded.
    if (image) {
        image->sprite = picture;
        image->SetEnabled(true);
    }
    co_return true;
}

}  // namespace

std::filesystem::path ImageCache::FileOf(const std::string& url) {
    return DataFolder::Root() / std::to_string(HashOf(url));
}

Task<Sprite> ImageCache::Load(const std::string& url) { return Load(url, FileOf(url)); }

Task<Sprite> ImageCache::Load(const std::string& url, const std::filesystem::path& file) {
    LogInfo("LoadImage{}", url);
    if (url.empty()) return FinishedTask(Sprite());
    // Callers who ask for the same file share one task, so the file isn't downloaded twice at the
    // same time.
    if (const auto asked = downloads.find(file); asked != downloads.end()) return asked->second;
    const Task<Sprite> loading = ReadOrDownload(url, file);
    // A stored image, for example, is ready at once and needs no entry in the map.
    if (loading.IsDone()) return loading;
    downloads.emplace(file, loading);
    // The entry is added before this callback is attached, so there is something to erase whenever
    // it runs. `file` is copied, because the parameter is only a reference. Once the entry is
    // gone, a failed download can be tried again.
    loading.WhenDone([file] { downloads.erase(file); });
    return loading;
}

Task<bool> ImageCache::LoadImage(Image& image, const std::string& url) { return LoadImage(image, url, FileOf(url)); }

Task<bool> ImageCache::LoadImage(Image& image, const std::string& url, const std::filesystem::path& file) {
    if (!image.sprite) image.SetEnabled(false);  // without a sprite, it would be a white box
    return Show(WeakRef(&image), Load(url, file));
}

}  // namespace brisklane
