#include "social/boards/FriendPicture.h"

#include "engine/core/Records.h"
#include "engine/scene/Describe.h"
#include "foundation/Settings.h"
#include "foundation/network/UriExtensions.h"
#include "meta_shell/news/PictureCache.h"

namespace brisklane {

DESCRIBE_COMPONENT(FriendPicture);

namespace {

struct SocialNetworkSettings {
    static constexpr const char* settingsId = "brisklane.social_network";

    std::string PublicPages = "https://graph.brisklane.example/";  // of its members, by their ids
};
BOOST_DESCRIBE_STRUCT(SocialNetworkSettings, (), (PublicPages))

}  // namespace

void FriendPicture::Show(const std::string& facebookId) {
    if (facebookId == shown && !shown.empty()) return;
    shown = facebookId;
    Object().Get<Image>()->sprite = Sprite("social/face");
    if (!facebookId.empty()) Load(this, facebookId);
}

Task<> FriendPicture::Load(Ref<FriendPicture> picture, std::string facebookId) {
    const std::string address = Settings::Fetch<SocialNetworkSettings>()->PublicPages;
    const Task<Sprite> loading = PictureCache::Load(address + UriExtensions::EscapeDataString(facebookId) + "/picture");
    const Sprite loaded = co_await loading;
    // The row may show somebody else by now.
    if (loaded && picture && picture->shown == facebookId) picture->Object().Get<Image>()->sprite = loaded;
}

}  // namespace brisklane

RECORD_JSON(brisklane::SocialNetworkSettings)
