#include "social/boards/FriendPicture.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/Singleton.h"
#include "engine/data/HttpClient.h"
#include "engine/scene/Describe.h"
#include "foundation/Settings.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {

DESCRIBE_COMPONENT(FriendPicture);

namespace {

struct SocialNetworkSettings {
    static constexpr const char* settingsId = "brisklane.social_network";

    std::string PublicPages = "https://graph.brisklane.example/";  // of its members, by their ids
};
BOOST_DESCRIBE_STRUCT(SocialNetworkSettings, (), (PublicPages))

// As long as the game runs: other people's faces don't belong on the disk.
struct KeptPictures : Singleton<KeptPictures> {
    std::map<std::string, Sprite> all;
};

Task<Sprite> Fetch(std::string facebookId) {
    std::map<std::string, Sprite>& kept = KeptPictures::Instance().all;
    if (const auto found = kept.find(facebookId); found != kept.end()) co_return found->second;
    try {
        HttpClient client;
        const Task<HttpResponse> answering =
            client.Send({.Uri = Settings::Fetch<SocialNetworkSettings>()->PublicPages +
                                UriExtensions::EscapeDataString(facebookId) + "/picture"});
        const HttpResponse answer = co_await answering;
        if (const Sprite picture = answer.IsSuccess() ? Sprite::FromImage(answer.Content) : Sprite())
            co_return kept[facebookId] = picture;
        LogWarning("A friend's picture can't be had: {}", answer.Status);
    } catch (const std::exception&) {
        LogCaught("fetching a friend's picture");
    }
    co_return Sprite();
}

}  // namespace

void FriendPicture::Show(const std::string& facebookId) {
    if (facebookId == shown && !shown.empty()) return;
    shown = facebookId;
    Object().Get<Image>()->sprite = Sprite("social/face");
    if (!facebookId.empty()) Load(this, facebookId);
}

Task<> FriendPicture::Load(Ref<FriendPicture> picture, std::string facebookId) {
    const Task<Sprite> loading = Fetch(facebookId);
    const Sprite loaded = co_await loading;
    // The row may show somebody else by now.
    if (loaded && picture && picture->shown == facebookId) picture->Object().Get<Image>()->sprite = loaded;
}

}  // namespace brisklane

RECORD_JSON(brisklane::SocialNetworkSettings)
