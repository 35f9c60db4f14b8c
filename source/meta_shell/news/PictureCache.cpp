/*
 * Fetches pictures by address, keeps them as files and shows them in scene images. Load joins a
 * fetch that is already under way for the file, or else starts ReadOrFetch, which prefers the kept
 * file to the network. LoadImage passes that task to Show, which waits for it and sets the sprite.
 * The hash and folder equal those of ImageCache, so both use the same file for an address, but
 * each has its own table of running fetches.
 */
#include "meta_shell/news/PictureCache.h"

#include <boost/locale/encoding_utf.hpp>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/draw/Image.h"
#include "game/utilities/Util.h"

namespace brisklane {

using namespace engine;

namespace {

// Don't change this function: it names the files of images that players have already stored.
std::int32_t HashOf(const std::string& text) {
    // For "ab", the first half becomes 5381 * 33 ^ 97 = 177604 and the second 5381 * 33 ^ 98 =
    // 177607. A third character would change the first half again.
    std::uint32_t halves[] = {5381, 5381};
    std::size_t index = 0;
    for (const char16_t unit : boost::locale::conv::utf_to_utf<char16_t>(text)) {
        std::uint32_t& half = halves[index++ % 2];
        half = half * 33 ^ unit;
    }
    // The multiplication and sum wrap modulo 2^32, which is defined for unsigned values. The
    // signed result becomes the file name, so a leading minus is normal.
    return static_cast<std::int32_t>(halves[0] + halves[1] * 1566083941);
}

Sprite ReadKept(const std::string& url, const std::filesystem::path& file) {
    if (std::filesystem::exists(file)) LogInfo("TRYING FROM CACHE {}  file file://{}", url, file.string());
    try {
        return Util::GetSprFromPath(file);
    } catch (const std::exception&) {
        // A damaged file must not end the request. The empty sprite returned below makes
        // ReadOrFetch turn to the network.
        LogCurrentException("reading a stored image");
    }
    return {};
}

// The strings are copied into the coroutine, since references to the caller's could dangle after
// the first wait.
Task<Sprite> ReadOrFetch(std::string url, std::filesystem::path file) {
    if (const Sprite kept = ReadKept(url, file)) {
        LogInfo("SUCCESS CACHE LOAD OF file://{}", file.string());
        co_return kept;
    }
    try {
        HttpClient client;
        const HttpResponse answer = AWAIT(client.Send({.Uri = url}));
        // A failed status and a reply that can't be decoded both end as an empty sprite, so one
        // check below handles them.
        const Sprite picture = answer.IsSuccess() ? Sprite::FromImage(answer.Content) : Sprite();
        // Don't store a login page or an error page, because it would never be replaced by the image.
        if (!picture) throw InvalidOperationException("The reply is not an image");
        LogInfo("SAVING DOWNLOAD  {} to {}", url, file.string());
        // Reached only with a decoded picture. The received bytes are kept, so the next load
        // decodes the same data.
        ReplaceFile(file, answer.Content);
        LogInfo("SAVING DONE  {} to {}", url, file.string());
        co_return picture;
    } catch (const std::exception&) {
        LogCurrentException("Unable to loaded " + url);
    }
    // Errors reach the caller as an empty sprite, which Show turns into false.
    co_return Sprite();
}

// Running downloads, by the file in which they are stored.
std::map<std::filesystem::path, Task<Sprite>> underWay;
const OnProcessReset forget([] { underWay.clear(); });

Task<bool> Show(WeakRef<Image> image, Task<Sprite> loading) {
    const Sprite picture = co_await loading;
    if (!picture) co_return false;
    // The weak reference is checked after the wait, because the scene may have dropped the image
    // by then.
    if (image) {
        image->sprite = picture;
        image->SetEnabled(true);
    }
    co_return true;
}

}  // namespace

std::filesystem::path PictureCache::FileOf(const std::string& url) {
    return DataFolder::Root() / std::to_string(HashOf(url));
}

Task<Sprite> PictureCache::Load(const std::string& url) { return Load(url, FileOf(url)); }

Task<Sprite> PictureCache::Load(const std::string& url, const std::filesystem::path& file) {
    LogInfo("LoadImage{}", url);
    if (url.empty()) return FinishedTask(Sprite());
    // The key is the file and not the address, so one file has at most one running fetch in this
    // table.
    if (const auto asked = underWay.find(file); asked != underWay.end()) return asked->second;
    const Task<Sprite> loading = ReadOrFetch(url, file);
    // Only tasks that are still waiting are registered; a kept picture is usually finished here.
    if (loading.IsDone()) return loading;
    underWay.emplace(file, loading);
    // Removes the entry on success and failure alike, so a later call can read the new file or try
    // again. The path is captured by value, as the parameter is gone by then.
    loading.WhenDone([file] { underWay.erase(file); });
    return loading;
}

Task<bool> PictureCache::LoadImage(Image& image, const std::string& url) { return LoadImage(image, url, FileOf(url)); }

Task<bool> PictureCache::LoadImage(Image& image, const std::string& url, const std::filesystem::path& file) {
    if (!image.sprite) image.SetEnabled(false);  // without a sprite, it would be a white box
    // Show gets a weak reference, so a running fetch doesn't rely on the image staying alive.
    return Show(WeakRef(&image), Load(url, file));
}

}  // namespace brisklane
