#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Image.h"
#include "social/PlaceMark.h"
#include "social/boards/BoardRows.h"

namespace brisklane {

// A team's row on its board.
class ClanLBRankPanel : public Component {
public:
    void UpdateWithData(const ClanLeaderboardItemInfo& data);
    void ViewClanDelegate();

    Ref<SceneObject> highlighted;  // behind the player's own team
    Ref<PlaceMark> place;
    Ref<Image> badgeImg;
    Ref<Label> clanNameTxt, scoreTxt;

private:
    ClanLeaderboardItemInfo shown;
};
BOOST_DESCRIBE_STRUCT(ClanLBRankPanel, (Component),
                      (highlighted, place, badgeImg, clanNameTxt, scoreTxt, ViewClanDelegate))

}  // namespace brisklane
