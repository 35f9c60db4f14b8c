/*
 * Declares the popup that presents one booster. `SetBoost` is virtual because the shop popup
 * extends it with offers to buy.
 */
#pragma once

#include "game/BoostType.h"
#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class TextBrisklane;

class BoostInfo : public IngameBasePopup {
public:
    virtual void SetBoost(BoostType kind);

    WeakRef<TextBrisklane> title;
    WeakRef<TextBrisklane> description;
    WeakRef<Image> icon;
};
BOOST_DESCRIBE_STRUCT(BoostInfo, (IngameBasePopup), (title, description, icon))

}  // namespace brisklane
