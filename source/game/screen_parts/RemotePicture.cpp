/*
 * Reads a PNG from the remote content and puts it on an image once it has been read and decoded.
 */
#include "game/screen_parts/RemotePicture.h"

#include "engine/data/RemoteContent.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(RemotePicture);

void ShowRemotePicture(std::string key, WeakRef<Image> image) {
    if (!RemoteContent::IsInitialised()) return;
    const Task<std::string> reading = RemoteContent::ReadFile(std::move(key), ".png");
    reading.WhenDone([reading, image] {
        // The image may have been destroyed during the download, hence the weak reference and this
        // check.
        if (reading.Error() || !image) return;
        const Sprite picture = Sprite::FromImage(reading.Result());
        if (!picture) return;
        image->sprite = picture;
        image->SetEnabled(true);
    });
}

void RemotePicture::Start() {
    auto* image = Object().Get<Image>();
    // ShowRemotePicture enables the image again only with a valid picture, so after a failure it
    // stays hidden.
    image->SetEnabled(false);
    ShowRemotePicture(key, image);
}

}  // namespace brisklane
