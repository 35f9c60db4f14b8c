#include "store/shop/ShopScreen.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/utilities/Utility.h"
#include "progression/season_pass/BattlePassPackItem.h"
#include "store/shop/OfferPackItem.h"

namespace brisklane {

DESCRIBE_COMPONENT(ShopScreen);

void ShopScreen::OnScreenSelected() {
    Utility::AddScreensInQueue("ShopScreen");
    CustomAnalyticsEvent::SetCurrentScreen("screen_shop", "ShopScreen");
    battlePassPackPanel->SetActive(BattlePassPackItem::IsOffered());
    for (const Ref<OfferPackItem>& pack : specialPacks) pack->UpdateUI();
}

}  // namespace brisklane
