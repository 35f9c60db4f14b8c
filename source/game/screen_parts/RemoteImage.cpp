#include "game/screen_parts/RemoteImage.h"

#include "engine/data/RemoteContent.h"
#include "engine/draw/Image.h"

namespace brisklane {

using namespace engine;

// Decodes the image on a worker thread, because that takes longer than a frame.
static Task<Sprite> Load(std::string key) {
    const std::string bytes = AWAIT(RemoteContent::ReadFile(std::move(key), ".png"));
    co_return AWAIT(RunOnWorker([bytes] { return Sprite::FromImage(bytes); }));
}

void ShowRemoteImage(std::string key, WeakRef<Image> image) {
    if (!RemoteContent::IsInitialised()) return;
    const Task<Sprite> loading = Load(std::move(key));
    loading.WhenDone([loading, image] {
        if (!loading.Error() && image && loading.Result()) image->sprite = loading.Result();
    });
}

}  // namespace brisklane
