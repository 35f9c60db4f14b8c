#include "social/boards/FriendPicture.h"

#include "engine/scene/Describe.h"
#include "foundation/network/UriExtensions.h"
#include "meta_shell/news/PictureCache.h"

namespace brisklane {

DESCRIBE_COMPONENT(FriendPicture);

namespace {

constexpr const char* networkHost = "https://graph.brisklane.example/";

}  // namespace

void FriendPicture::Show(const std::string& facebookId) {
    if (facebookId == shown && !shown.empty()) return;
    shown = facebookId;
    Object().Get<Image>()->sprite = Sprite("social/face");
    if (!facebookId.empty()) Load(this, facebookId);
}

Task<> FriendPicture::Load(Ref<FriendPicture> picture, std::string facebookId) {
    const Task<Sprite> loading =
        PictureCache::Load(networkHost + UriExtensions::EscapeDataString(facebookId) + "/picture");
    const Sprite loaded = co_await loading;
    // The row may show somebody else by now.
    if (loaded && picture && picture->shown == facebookId) picture->Object().Get<Image>()->sprite = loaded;
}

}  // namespace brisklane
