/*
 * Picks the place to which a reward's picture flies: a currency to its own counter, infinite lives
 * to the lives in the top bar, anything else to a position that the home screen gives. If that
 * place is missing, `landed` is called at once, so a popup waiting for it can still go on.
 */
#include "meta_shell/rewards/RewardFlights.h"

#include "game/popups/PopupManager.h"
#include "game/rewards/Currencies.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

void FlyReward(const RewardItem& item, const SceneObject& picture, std::function<void()> landed) {
    TopHudManager* bar = TopHudManager::Instance().Get();
    // These have their place in the top bar itself, so they can fly without a home screen.
    const bool isCounted = FindCurrency(item.Kind) || item.Kind == RewardKind::InfiniteLives;
    // The shop in a level has counters, but no place for boosters.
    if (!bar || !PopupManager::Instance() || !(isCounted || HomeScreen::Instance())) {
        if (landed) landed();
        return;
    }
    SceneObject& parent = PopupManager::Instance()->Object();
    if (FindCurrency(item.Kind))
        bar->Counter(item.Kind).Collect(item, picture, std::move(landed), &parent);
    else if (item.Kind == RewardKind::InfiniteLives)
        bar->PlayGenericCollectItem(
            picture,
            [bar = WeakRef(bar), landed = std::move(landed)] {
                // The bar may be gone when the picture lands. `landed` is called all the same,
                // because popups close on it.
                if (bar) bar->BumpLives();
                if (landed) landed();
            },
            parent, picture.WorldPosition(), bar->LivesTargetPosition(), 1);
    else
        bar->PlayGenericCollectItem(picture, std::move(landed), parent, picture.WorldPosition(),
                                    HomeScreen::Instance()->ItemCollectionPosition(),
                                    item.IsTimeLimited() ? 1 : bar->GetNumberOfAnimatedIteration(item.Amount));
}

}  // namespace brisklane
