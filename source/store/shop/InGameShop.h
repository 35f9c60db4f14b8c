#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// The shop in a level, for players who don't have enough coins. Other popups wait below it. Its own bar shows the
// player's balances.
class InGameShop : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void OnClose(Completion cb) override;

    WeakRef<SceneObject> topPanel;
};
BOOST_DESCRIBE_STRUCT(InGameShop, (BasePopup), (topPanel))

}  // namespace brisklane
