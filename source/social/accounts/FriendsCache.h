#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

using namespace engine;

// The player's friends at the social network, and profile pictures of its members. Never saved to disk, because other
// people's faces don't belong there. Main thread.
class FriendsCache : public Singleton<FriendsCache> {
public:
    // True if the player is signed in to the network and shares the list of friends with the game.
    static bool HasFriendsPermission();
    // The player's id in the network, or "" while signed out.
    static std::string OwnId();

    // Reloads the friends. Their profile pictures and the player's own follow one by one. Returns false if the player
    // is signed out, the request fails, or `Close` is called before the reply.
    Task<bool> GetFriends();
    // In the order of the network. `std::nullopt` until the friends have been requested, then empty until the reply.
    const std::optional<std::vector<std::string>>& Ids() const { return ids; }
    bool ContainsFriendID(const std::string& id) const;
    // Empty until the picture has been loaded.
    Sprite GetProfilePic(const std::string& id) const;
    // Like `GetProfilePic`, but loads the picture if necessary. Never throws; the sprite is empty if there is no
    // picture.
    Task<Sprite> FetchProfilePic(const std::string& id);

    // Frees memory. Pictures are downloaded again when they are needed.
    void ClearPictures() { pictures.clear(); }
    // Forgets everything, because the player has signed out. Ignores replies to earlier requests.
    void Close();

private:
    Task<> GetPics(std::stop_token closed);

    std::stop_source open;
    std::optional<std::vector<std::string>> ids;
    std::map<std::string, Task<Sprite>> pictures;
};

}  // namespace brisklane
