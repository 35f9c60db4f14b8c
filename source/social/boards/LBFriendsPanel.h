/*
 * Declares the friends panel, which swaps the board for a coming-soon notice or an invitation to
 * connect, depending on feature switch, account link and permission.
 */
#pragma once

#include "social/boards/LeaderboardPanel.h"

namespace brisklane {

class LBFriendsPanel : public LeaderboardPanel {
public:
    void Wake() override;
    void UpdateLB() override;
    void ConnectFb();

    WeakRef<SceneObject> connectFbPanel, connectButton, comingSoon;
    WeakRef<TextBrisklane> connectMessage, connectText;

private:
    static bool IsLinked();
};
BOOST_DESCRIBE_STRUCT(LBFriendsPanel, (LeaderboardPanel),
                      (connectFbPanel, connectButton, comingSoon, connectMessage, connectText, ConnectFb))

}  // namespace brisklane
