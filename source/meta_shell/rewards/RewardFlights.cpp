#include "meta_shell/rewards/RewardFlights.h"

#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Tween.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Util.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopBar.h"

namespace brisklane {

namespace {

constexpr float secondsBetween = 0.1f;
constexpr float coinSeconds = 1;
constexpr float itemSeconds = 0.8f;
// How far the paths swing out, in percent of their length.
constexpr float coinSwing = 8;
constexpr float itemSwing = 5;
// Large pictures shrink to this on their way.
constexpr float landingSize = 110;

Ref<SceneObject> HomeOf(RewardKind kind) {
    if (const TopBar* bar = TopBar::Instance().Get()) {
        if (kind == RewardKind::Coins) return bar->coinsIcon;
        if (kind == RewardKind::InfiniteLives) return bar->livesIcon;
    }
    return HomeScreen::Instance() ? HomeScreen::Instance()->itemCollectionObj : nullptr;
}

int IconsFor(int amount) { return amount < 5 ? amount : amount <= 50 ? 5 : amount <= 500 ? 8 : 10; }

SoundBase::Slot SoundOf(RewardKind kind) {
    if (kind == RewardKind::Coins) return &SoundBase::gemCollected;
    return kind == RewardKind::Supplies ? &SoundBase::coinCollected : &SoundBase::cardsCollected;
}

void Land(SceneObject& icon, const SceneObject& home, RewardKind kind) {
    SoundBase::PlayOneShot(SoundOf(kind));
    if (auto* panel = home.GetInParents<ClipPlayer>()) panel->Play("GoldPanelAnimation");
    icon.Destroy();
}

}  // namespace

void FlyHome(const RewardItem& item, const SceneObject& picture, std::function<void()> landed) {
    const bool counts = item.Kind == RewardKind::Coins;
    const Flights flights([counts, landed = std::move(landed)] {
        if (counts && TopBar::Instance()) TopBar::Instance()->UpdateCoins();
        if (landed) landed();
    });
    const Ref<SceneObject> home = HomeOf(item.Kind);
    if (!home || !PopupManager::Instance()) return;

    const bool isCurrency = counts || item.Kind == RewardKind::Supplies;
    const int icons = item.Lasts() ? 1 : IconsFor(item.Amount);
    const Vec2 from = picture.WorldPosition(), to = home->WorldPosition();
    const CubicPath path = isCurrency ? Util::GetBezierPath(from, to, coinSwing)
                                      : Util::GetBezierPathOnesideCurve(from, to, itemSwing, true);
    const float seconds = isCurrency ? coinSeconds : itemSeconds;
    const float shrink = std::min(1.0f, landingSize / picture.LocalRect().size.x);
    const int before = LocalDataManager::Instance().UserData.CoinsCount - item.Amount;
    for (int i = 0; i < icons; ++i) {
        SceneObject& icon = CopyObject(picture, &PopupManager::Instance()->Object());
        icon.SetWorldPosition(from);
        const int shown = before + (i + 1) * (item.Amount / icons);
        const float delay = secondsBetween * static_cast<float>(i);
        Tween::Scale(icon, icon.Scale() * shrink, seconds, {.delay = delay, .unscaled = true});
        Tween::FollowWorld(icon, path, seconds,
                           {.ease = Ease::InOutQuad,
                            .delay = delay,
                            .unscaled = true,
                            .end = flights.Add([icon = Ref(&icon), home, kind = item.Kind, shown] {
                                if (kind == RewardKind::Coins && TopBar::Instance())
                                    TopBar::Instance()->ShowCoins(shown);
                                if (home) Land(*icon, *home, kind);
                            })});
    }
}

}  // namespace brisklane
