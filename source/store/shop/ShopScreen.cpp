#include "store/shop/ShopScreen.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/scene/Describe.h"
#include "game/utilities/Utility.h"
#include "store/shop/OfferPackItem.h"

namespace brisklane {

DESCRIBE_COMPONENT(ShopScreen);

void ShopScreen::OnScreenSelected() {
    Utility::AddScreensInQueue("ShopScreen");
    CustomAnalyticsEvent::SetCurrentScreen("screen_shop", "ShopScreen");
    for (const Ref<OfferPackItem>& pack : specialPacks) pack->UpdateUI();
}

}  // namespace brisklane
