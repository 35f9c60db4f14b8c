#include "meta_shell/news/PictureCache.h"

#include <boost/locale/encoding_utf.hpp>

#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/draw/Image.h"

namespace brisklane {

using namespace engine;

namespace {

// The file names of pictures that players have already rest on it.
std::int32_t HashOf(const std::string& text) {
    std::uint32_t halves[] = {5381, 5381};
    std::size_t index = 0;
    for (const char16_t unit : boost::locale::conv::utf_to_utf<char16_t>(text)) {
        std::uint32_t& half = halves[index++ % 2];
        half = half * 33 ^ unit;
    }
    return static_cast<std::int32_t>(halves[0] + halves[1] * 1566083941);
}

Sprite ReadKept(const std::filesystem::path& file) {
    try {
        if (const std::optional<std::string> bytes = ReadFile(file)) return Sprite::FromImage(*bytes);
    } catch (const std::exception&) {
        LogCaught("reading a kept picture");
    }
    return {};
}

Task<> Show(Ref<Image> image, std::string url) {
    const Task<Sprite> loading = PictureCache::Load(std::move(url));
    const Sprite picture = co_await loading;
    if (image && picture) image->sprite = picture;
}

}  // namespace

std::filesystem::path PictureCache::FileOf(const std::string& url) {
    return DataFolder::Root() / std::to_string(HashOf(url));
}

Task<Sprite> PictureCache::Load(std::string url) {
    if (url.empty()) co_return Sprite();
    const std::filesystem::path file = FileOf(url);
    if (const Sprite kept = ReadKept(file)) co_return kept;
    try {
        HttpClient client;
        const Task<HttpResponse> answering = client.Send({.Uri = url});
        const HttpResponse answer = co_await answering;
        const Sprite picture = answer.IsSuccess() ? Sprite::FromImage(answer.Content) : Sprite();
        // A log-in page or an error in place of the picture would be kept for good.
        if (!picture) throw InvalidOperationException("The answer is no picture");
        ReplaceFile(file, answer.Content);
        co_return picture;
    } catch (const std::exception&) {
        LogCaught("fetching the picture " + url);
    }
    co_return Sprite();
}

void PictureCache::LoadImage(Image& image, const std::string& url) { Show(Ref(&image), url); }

}  // namespace brisklane
