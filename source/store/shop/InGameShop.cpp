/*
 * Slides a popup's bar in when it opens and out when it closes, with tweens that run on unscaled
 * time.
 */
#include "store/shop/InGameShop.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InGameShop);

// The bar slides in from above the screen and leaves the same way.
constexpr Vec2 hiddenOffset{0, 260};
constexpr float openSeconds = 0.35f;
constexpr float closeSeconds = 0.2f;

void InGameShop::Open() { PopupManager::Open(eGamePopups::SHOP_INGAME, {}, {.forceOpen = true}); }

void InGameShop::InitData() {
    // This is where the bar comes to rest, so it must be read before the bar is moved away.
    const Vec2 place = topPanel->Position();
    topPanel->SetPosition(place + hiddenOffset);
    Tween::Move(*topPanel, place, openSeconds, {.ease = Ease::OutBack, .unscaled = true});
}

void InGameShop::OnClose(Completion cb) {
    // The way out is measured from the bar's current position. BasePopup gets the callback, so
    // nothing here waits for the tween.
    Tween::Move(*topPanel, topPanel->Position() + hiddenOffset, closeSeconds, {.ease = Ease::InQuad, .unscaled = true});
    BasePopup::OnClose(std::move(cb));
}

}  // namespace brisklane
