/*
 * Loads the ids of the friends and keeps profile pictures in memory, with one shared download for
 * each member. `GetFriends` starts from a clean state through `Close`, waits for the reply, then
 * starts `GetPics`, which sends the ids one after another through `FetchProfilePic`. A stop token
 * from `open` ties each load to its own session, so a reply that comes after `Close` is dropped.
 * When memory runs low, the pictures go but the ids stay.
 */
#include "social/accounts/FriendsCache.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/HttpClient.h"
#include "engine/device/MemoryWarning.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/UriExtensions.h"
#include "sdk/FacebookSdk.h"

namespace brisklane {
namespace {

struct SocialNetworkSettings {
    static constexpr const char* settingsId = "brisklane.social_network";

    // Each member's page is at this address plus the member's id.
    std::string PublicPages = BackendSettings::Address() + "/";
};
BOOST_DESCRIBE_STRUCT(SocialNetworkSettings, (), (PublicPages))

Task<Sprite> Download(std::string id) {
    try {
        HttpClient client;
        const HttpResponse response = AWAIT(client.Send({.Uri = Settings::Fetch<SocialNetworkSettings>()->PublicPages +
                                                                UriExtensions::EscapeDataString(id) + "/picture"}));
        // An image that gives an empty sprite takes the same way as a bad status: a warning, then
        // an empty result.
        if (const Sprite picture = response.IsSuccess() ? Sprite::FromImage(response.Content) : Sprite())
            co_return picture;
        LogWarning("Can't download a friend's picture: status {}", response.Status);
    } catch (const std::exception&) {
        LogCurrentException("fetching a friend's picture");
    }
    co_return Sprite();
}

const OnLowMemory clearPictures([](Purgeable what) {
    if (what == Purgeable::Cached) FriendsCache::Instance().ClearPictures();
});

}  // namespace

bool FriendsCache::HasFriendsPermission() { return Facebook().HasPermission("user_friends"); }

std::string FriendsCache::OwnId() {
    const auto token = Facebook().CurrentAccessToken();
    return token ? token->UserId : "";
}

Task<bool> FriendsCache::GetFriends() {
    Close();
    if (!Facebook().IsLoggedIn()) co_return false;
    // From here on `Ids` holds an empty list instead of `std::nullopt`. It stays empty if the
    // request fails.
    ids.emplace();
    const std::stop_token closed = open.get_token();
    try {
        const std::vector<std::string> response = AWAIT(Facebook().GetFriends());
        // `Close` or another `GetFriends` may have run during the wait. Without this check, the
        // old reply would overwrite the newer state.
        if (closed.stop_requested()) co_return false;
        ids = response;
    } catch (const std::exception&) {
        LogCurrentException("GetFriends");
        co_return false;
    }
    // Not awaited, so the caller has its answer before the pictures are there.
    GetPics(closed);
    co_return true;
}

Task<> FriendsCache::GetPics(std::stop_token closed) {
    // A copy, because `Close` can reset `ids` while a download is awaited.
    std::vector<std::string> wanted = *ids;
    wanted.push_back(OwnId());
    for (const std::string& id : wanted) {
        if (closed.stop_requested()) co_return;
        AWAIT(FetchProfilePic(id));
    }
}

bool FriendsCache::ContainsFriendID(const std::string& id) const {
    return ids && std::ranges::find(*ids, id) != ids->end();
}

Sprite FriendsCache::GetProfilePic(const std::string& id) const {
    const auto found = pictures.find(id);
    return found != pictures.end() && found->second.IsDone() ? found->second.Result() : Sprite();
}

Task<Sprite> FriendsCache::FetchProfilePic(const std::string& id) {
    // A download under way is shared, and a finished one is reused if it has a picture. A finished
    // but empty one is replaced by a new request.
    const auto found = pictures.find(id);
    // Request the picture again if the last download failed.
    if (found != pictures.end() && (!found->second.IsDone() || found->second.Result())) return found->second;
    return pictures.insert_or_assign(id, Download(id)).first->second;
}

void FriendsCache::Close() {
    open.request_stop();
    open = {};
    ids.reset();
    pictures.clear();
}

}  // namespace brisklane

RECORD_JSON(brisklane::SocialNetworkSettings)
