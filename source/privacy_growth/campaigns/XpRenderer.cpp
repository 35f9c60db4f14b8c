/*
 * Loads media, hands the bytes to the subclass's Show, and drops results that come too late.
 * Initialize resets first, which cancels the previous load and provides a new stop source for this
 * one.
 */
#include "privacy_growth/campaigns/XpRenderer.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(ImageXpRenderer);

void XpRenderer::Initialize(const Media& media) {
    Reset();
    isLoading = true;
    const Task<std::string> bytes = media.Load(loading.get_token());
    bytes.WhenDone([self = WeakRef(this), bytes, media, stop = loading.get_token()] {
        // A load that was replaced or cancelled must not draw over its successor. StopLoading has
        // already reported it.
        if (!self || stop.stop_requested()) return;
        self->isLoading = false;
        try {
            self->Show(bytes.Result(), media);
        } catch (const Exception& error) {
            self->OnError(error.what());
        }
    });
}

void XpRenderer::StopLoading() {
    std::exchange(loading, {}).request_stop();
    // The flag is cleared before the event, so a handler that calls Initialize doesn't raise the
    // error again.
    if (std::exchange(isLoading, false)) OnError("Texture download was canceled.");
}

void XpRenderer::Reset() {
    StopLoading();
    Clear();
    display->SetEnabled(false);
    display->sprite = {};
}

void XpRenderer::ShowImage(const Sprite& image) {
    display->sprite = image;
    display->SetEnabled(true);
    shape->ratio = image.Size().x / image.Size().y;
}

void ImageXpRenderer::Show(const std::string& bytes, const Media& media) {
    const Sprite image = Sprite::FromImage(bytes);
    // For media in memory, the field holds the file's bytes, so it is kept out of the message.
    if (!image)
        throw FormatException("Downloaded content could not be loaded into a texture from url " +
                              (media.place == Media::Place::Memory ? "" : media.what));
    ShowImage(image);
    OnLoaded();
}

}  // namespace brisklane
