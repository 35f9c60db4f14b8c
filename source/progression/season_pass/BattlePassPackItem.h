#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

// The season pass among the shop's offers ("events/pass_offer").
class BattlePassPackItem : public engine::Component {
public:
    // Whether the shop has it now.
    static bool IsOffered();

    engine::WeakRef<engine::Image> bg;
    engine::WeakRef<engine::Label> packPriceText;

    void Start() override;
    // Again once the store knows its prices.
    void UpdateUI();
    void OnActivate();

private:
    void Leave();
};
BOOST_DESCRIBE_STRUCT(BattlePassPackItem, (engine::Component), (bg, packPriceText, OnActivate))

}  // namespace brisklane
