#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

// The season pass in the shop, from the template "events/pass_offer".
class BattlePassPackItem : public engine::Component {
public:
    static bool IsOffered();

    engine::WeakRef<engine::Image> bg;
    engine::WeakRef<engine::Label> packPriceText;

    void Start() override;
    // Also called when the store has loaded its prices.
    void UpdateUI();
    void OnActivate();

private:
    void Leave();
};
BOOST_DESCRIBE_STRUCT(BattlePassPackItem, (engine::Component), (bg, packPriceText, OnActivate))

}  // namespace brisklane
