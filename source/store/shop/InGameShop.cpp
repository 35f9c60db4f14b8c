#include "store/shop/InGameShop.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InGameShop);

// The bar slides in from above the screen and leaves the same way.
constexpr Vec2 away{0, 260};
constexpr float secondsToCome = 0.35f;
constexpr float secondsToGo = 0.2f;

void InGameShop::Open() { PopupManager::Open(eGamePopups::SHOP_INGAME, {}, {.forceOpen = true}); }

void InGameShop::InitData() {
    const Vec2 place = topPanel->Position();
    topPanel->SetPosition(place + away);
    Tween::Move(*topPanel, place, secondsToCome, {.ease = Ease::OutBack, .unscaled = true});
}

void InGameShop::OnClose(Completion cb) {
    Tween::Move(*topPanel, topPanel->Position() + away, secondsToGo, {.ease = Ease::InQuad, .unscaled = true});
    BasePopup::OnClose(std::move(cb));
}

}  // namespace brisklane
