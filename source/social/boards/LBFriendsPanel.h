#pragma once

#include "social/boards/LeaderboardPanel.h"

namespace brisklane {

class LBFriendsPanel : public LeaderboardPanel {
public:
    void Wake() override;
    void UpdateLB() override;
    void ConnectFb();

    WeakRef<SceneObject> connectFbPanel, comingSoon;
    WeakRef<TextBrisklane> connectText;

private:
    static bool IsLinked();
};
BOOST_DESCRIBE_STRUCT(LBFriendsPanel, (LeaderboardPanel), (connectFbPanel, comingSoon, connectText, ConnectFb))

}  // namespace brisklane
