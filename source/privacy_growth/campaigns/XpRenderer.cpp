#include "privacy_growth/campaigns/XpRenderer.h"

#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(ImageXpRenderer);

namespace {

// A file's, or those that its address answers with.
Task<std::string> Load(std::string source, std::stop_token stop) {
    if (auto bytes = ReadFile(source)) co_return std::move(*bytes);
    HttpClient client;
    const Task<HttpResponse> answering = client.Send({.Uri = source, .Longest = HttpRequest::longestDownload}, stop);
    HttpResponse answer = co_await answering;
    if (!answer.IsSuccess()) throw InvalidOperationException(answer.ReasonPhrase);
    co_return std::move(answer.Content);
}

}  // namespace

void XpRenderer::Initialize(const std::string& source) {
    Reset();
    if (source.empty()) return OnError("Both texture and url members are null, can't prepare the player.");
    const Task<std::string> bytes = Load(source, loading.get_token());
    bytes.WhenDone([self = Ref(this), bytes, source, stop = loading.get_token()] {
        if (!self || stop.stop_requested()) return;
        if (bytes.IsFailed()) return self->OnError("Failed texture download: " + Message(bytes.Error()));
        try {
            self->Show(bytes.Result(), source);
        } catch (const Exception& error) {
            self->OnError(error.what());
        }
    });
}

void XpRenderer::Reset() {
    std::exchange(loading, {}).request_stop();
    Clear();
    display->SetEnabled(false);
    display->sprite = {};
}

void XpRenderer::ShowPicture(const Sprite& picture) {
    display->sprite = picture;
    display->SetEnabled(true);
    shape->ratio = picture.Size().x / picture.Size().y;
}

void ImageXpRenderer::Show(const std::string& bytes, const std::string& source) {
    const Sprite picture = Sprite::FromImage(bytes);
    if (!picture) throw FormatException("Downloaded content could not be loaded into a texture from url " + source);
    ShowPicture(picture);
    OnLoaded();
}

}  // namespace brisklane
