#pragma once

#include "social/boards/BoardPanel.h"

namespace brisklane {

class LBFriendsPanel : public BoardPanel {
public:
    void Wake() override;
    void UpdateLB() override;
    void ConnectFb();

    WeakRef<SceneObject> connectFbPanel, comingSoon;

private:
    static bool IsLinked();
};
BOOST_DESCRIBE_STRUCT(LBFriendsPanel, (BoardPanel), (connectFbPanel, comingSoon, ConnectFb))

}  // namespace brisklane
