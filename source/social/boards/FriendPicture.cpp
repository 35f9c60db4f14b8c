/*
 * Shows a known profile picture at once, or a silhouette while Load fetches the picture.
 */
#include "social/boards/FriendPicture.h"

#include "engine/scene/Describe.h"
#include "social/accounts/FriendsBook.h"

namespace brisklane {

DESCRIBE_COMPONENT(FriendPicture);

void FriendPicture::Show(const std::string& facebookId) {
    // An empty id passes this check, because the first call with one still has to set the
    // silhouette.
    if (facebookId == shown && !shown.empty()) return;
    shown = facebookId;
    const Sprite known = FriendsBook::Instance().GetProfilePic(facebookId);
    Object().Get<Image>()->sprite = known ? known : Sprite("social/face");
    if (!known && !facebookId.empty()) Load(this, facebookId);
}

// Takes the id by value, since the caller's string may be gone when the fetch ends.
Task<> FriendPicture::Load(Ref<FriendPicture> picture, std::string facebookId) {
    const Task<Sprite> loading = FriendsBook::Instance().FetchProfilePic(facebookId);
    const Sprite loaded = co_await loading;
    // The row may show somebody else by now.
    if (loaded && picture && picture->shown == facebookId) picture->Object().Get<Image>()->sprite = loaded;
}

}  // namespace brisklane
