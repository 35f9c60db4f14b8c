#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// The shop over a running level, for a player who has too few coins there. What is open below waits. Its own bar shows
// what the player has.
class InGameShop : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void OnClose(Completion cb) override;

    WeakRef<SceneObject> topPanel;
};
BOOST_DESCRIBE_STRUCT(InGameShop, (BasePopup), (topPanel))

}  // namespace brisklane
