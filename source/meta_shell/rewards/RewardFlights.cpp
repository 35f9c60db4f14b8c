#include "meta_shell/rewards/RewardFlights.h"

#include "game/popups/PopupManager.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

void FlyHome(const RewardItem& item, const SceneObject& picture, std::function<void()> landed) {
    TopHudManager* bar = TopHudManager::Instance().Get();
    const bool isCounted = item.Kind == RewardKind::Coins || item.Kind == RewardKind::InfiniteLives;
    // The shop over a level has counters, but nowhere to put boosters.
    if (!bar || !PopupManager::Instance() || !(isCounted || HomeScreen::Instance())) {
        if (landed) landed();
        return;
    }
    SceneObject& parent = PopupManager::Instance()->Object();
    if (item.Kind == RewardKind::Coins)
        bar->PlayCoinsAnimation(picture, std::move(landed), item.Amount, &parent);
    else if (item.Kind == RewardKind::Supplies)
        bar->PlaySuppliesAnimation(picture, std::move(landed), item.Amount, &parent);
    else if (item.Kind == RewardKind::InfiniteLives)
        bar->PlayGenericCollectItem(
            picture,
            [bar = Ref(bar), landed = std::move(landed)] {
                if (bar) bar->BumpLives();
                if (landed) landed();
            },
            parent, picture.WorldPosition(), bar->LivesTargetPosition(), 1);
    else
        bar->PlayGenericCollectItem(picture, std::move(landed), parent, picture.WorldPosition(),
                                    HomeScreen::Instance()->ItemCollectionPosition(),
                                    item.Lasts() ? 1 : bar->GetNumberOfAnimatedIteration(item.Amount));
}

}  // namespace brisklane
