/*
 * Brings the shop tab up to date whenever it is selected, because the battle pass panel and the
 * special offers may come and go between visits.
 */
#include <vector>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/utilities/Utility.h"
#include "meta_shell/BaseScreen.h"
#include "progression/season_pass/BattlePassPackItem.h"
#include "store/shop/OfferPackItem.h"

namespace brisklane {

class ShopScreen : public BaseScreen {
public:
    void OnScreenSelected() override;

    WeakRef<SceneObject> battlePassPackPanel;
    // UpdateUI is called on each entry without a check, so none may be empty.
    std::vector<WeakRef<OfferPackItem>> specialPacks;
};
BOOST_DESCRIBE_STRUCT(ShopScreen, (BaseScreen), (battlePassPackPanel, specialPacks))

DESCRIBE_COMPONENT(ShopScreen);

void ShopScreen::OnScreenSelected() {
    Utility::AddScreensInQueue("ShopScreen");
    CustomAnalyticsEvent::SetCurrentScreen("screen_shop", "ShopScreen");
    battlePassPackPanel->SetActive(BattlePassPackItem::IsOffered());
    // Cards that are hidden now must be updated too, since UpdateUI is what shows them again when
    // they have an offer.
    for (const WeakRef<OfferPackItem>& pack : specialPacks) pack->UpdateUI();
}

}  // namespace brisklane
