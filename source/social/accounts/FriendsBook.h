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

// The player's friends at the social network, and everybody's pictures there. Nothing of it is kept when the game ends:
// other people's faces don't belong on the disk. Main thread.
class FriendsBook : public Singleton<FriendsBook> {
public:
    // The player is signed in at the network and lets the game see the friends.
    static bool MayBeRead();
    // The player's own id at the network; "" while signed out.
    static std::string OwnId();

    // Asks the network for the friends anew; false when that failed or the book was closed meanwhile. The pictures
    // follow, one after the other, and the player's own.
    Task<bool> GetFriends();
    // The friends' ids in the order of the network; none before the network was asked.
    const std::optional<std::vector<std::string>>& Ids() const { return ids; }
    bool ContainsFriendID(const std::string& id) const;
    // An empty sprite while the picture is not there.
    Sprite GetProfilePic(const std::string& id) const;
    // The same picture, fetched if need be. Never fails; the sprite is empty when there is none.
    Task<Sprite> FetchProfilePic(const std::string& id);

    // The phone needs the memory: pictures are fetched anew for those who look at them.
    void ForgetPictures() { pictures.clear(); }
    // The player has signed out: what is under way changes nothing any more.
    void Close();

private:
    Task<> GetPics(std::stop_token closed);

    std::stop_source open;
    std::optional<std::vector<std::string>> ids;
    std::map<std::string, Task<Sprite>> pictures;
};

}  // namespace brisklane
