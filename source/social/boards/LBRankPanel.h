#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Image.h"
#include "social/PlaceMark.h"
#include "social/PlayerName.h"
#include "social/boards/BoardRows.h"
#include "social/boards/FriendPicture.h"

namespace brisklane {

// A player's row on a board.
class LBRankPanel : public Component {
public:
    void UpdateWithData(const LeaderboardUserData& data);
    // Offers a look at the player's team.
    void ViewClanDelegate();

    Ref<SceneObject> highlighted;  // behind the player's own row
    Ref<PlaceMark> place;
    Ref<PlayerName> userName;
    Ref<Label> clanName;
    Ref<SceneObject> leaguePanel;
    Ref<Label> leagueTrophies, levelNumber, stars;
    Ref<FriendPicture> fbImage;  // on the board of friends only

private:
    LeaderboardUserData shown;
};
BOOST_DESCRIBE_STRUCT(LBRankPanel, (Component),
                      (highlighted, place, userName, clanName, leaguePanel, leagueTrophies, levelNumber, stars, fbImage,
                       ViewClanDelegate))

}  // namespace brisklane
