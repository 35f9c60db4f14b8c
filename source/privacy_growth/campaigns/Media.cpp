/*
 * Turns a Media value into the bytes of its file, taken from memory, the game's content, a local
 * file or the web. Failures reach the caller through the task.
 */
#include "privacy_growth/campaigns/Media.h"

#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/data/RemoteContent.h"

namespace brisklane {
namespace {

Task<std::string> Download(std::string address, std::stop_token stop) {
    if (address.empty()) throw ArgumentException("Both texture and url members are null, can't prepare the player.");
    // The address is tried as a file path first, so a file on the device needs no request.
    if (auto bytes = ReadFile(address)) co_return std::move(*bytes);
    HttpClient client;
    std::string error;
    try {
        HttpResponse response = AWAIT(client.Send({.Uri = address, .MaxSize = HttpRequest::maxDownloadSize}, stop));
        if (response.IsSuccess()) co_return std::move(response.Content);
        error = response.ReasonPhrase;
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    // Thrown after the try block, so an unsuccessful reply and a failed request end in the same
    // kind of message.
    throw InvalidOperationException("Failed texture download: " + error);
}

Task<std::string> LoadContent(std::string key, const char* extension) {
    try {
        co_return AWAIT(RemoteContent::ReadFile(key, extension));
    } catch (const std::exception& failure) {
        throw InvalidOperationException("Addressable load exception: " + std::string(failure.what()) +
                                        " for asset: " + key);
    }
}

}  // namespace

Task<std::string> Media::Load(std::stop_token stop) const {
    if (place == Place::Content) return LoadContent(what, isVideo ? ".ogv" : ".png");
    // Empty bytes fall through to Download, which reports them as a missing address.
    if (place == Place::Memory && !what.empty()) return FinishedTask(what);
    return Download(what, std::move(stop));
}

}  // namespace brisklane
