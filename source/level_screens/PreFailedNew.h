#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace brisklane {

class GoalList;
class TextBrisklane;

// Offers more moves, or seconds, for coins when a level's limit is used up. Whoever closes it gives the level up.
class PreFailedNew : public BasePopup {
public:
    static void Open();

    void Start() override;
    void Continue();
    void ClosePopup(bool playSound) override;
    void OnDarkLayerClicked() override { ClosePopup(true); }

    Ref<TextBrisklane> title;
    Ref<GoalList> goalsPanel;
    Ref<Label> amount;
    Ref<Label> continuePanel;  // the price
    Ref<Button> continueBtn;
};
BOOST_DESCRIBE_STRUCT(PreFailedNew, (BasePopup), (title, goalsPanel, amount, continuePanel, continueBtn, Continue))

}  // namespace brisklane
