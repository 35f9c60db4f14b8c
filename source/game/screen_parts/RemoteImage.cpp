#include "game/screen_parts/RemoteImage.h"

#include "engine/data/RemoteContent.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(RemoteImage);

void ShowRemoteImage(std::string key, WeakRef<Image> image) {
    if (!RemoteContent::IsInitialised()) return;
    const Task<std::string> reading = RemoteContent::ReadFile(std::move(key), ".png");
    reading.WhenDone([reading, image] {
        if (reading.Error() || !image) return;
        const Sprite picture = Sprite::FromImage(reading.Result());
        if (!picture) return;
        image->sprite = picture;
        image->SetEnabled(true);
    });
}

void RemoteImage::Start() {
    auto* image = Object().Get<Image>();
    image->SetEnabled(false);
    ShowRemoteImage(key, image);
}

}  // namespace brisklane
