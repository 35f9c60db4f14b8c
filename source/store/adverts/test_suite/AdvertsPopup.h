#pragma once

#include "game/popups/BasePopup.h"
#include "store/adverts/test_suite/Choice.h"

namespace engine {
class Toggle;
}

namespace brisklane {

// The developers' screen of the AdTestSuite.
class AdvertsPopup : public BasePopup {
public:
    Ref<Choice> advert, banner, answer, player;
    Ref<Label> library, state, heard;
    Ref<Toggle> byHand, backfill;

    void InitData() override;
    void Update() override;
    void ClosePopup(bool playSound) override;
    // An action of the AdTestSuite, with the advert that is chosen.
    void Do(std::string action);
};
BOOST_DESCRIBE_STRUCT(AdvertsPopup, (BasePopup),
                      (advert, banner, answer, player, library, state, heard, byHand, backfill, Do))

}  // namespace brisklane
