#pragma once

#include <optional>

#include "game/popups/BasePopup.h"
#include "level_screens/out_of_moves/ContinueOffer.h"

namespace brisklane {

class ContinuePanel;
class GoalList;
struct ContinuePurchase;

// Offers to continue when the moves or the time have run out: for coins, for ads, or with the season pass. If the
// player declines, warnings show what would be lost in running events, first in the quest and then in the others. After
// that, the level is lost.
class PreFailedNew : public BasePopup {
public:
    static void Open(eGamePopups stage = eGamePopups::PREFAILED_INGAME);

    void InitData() override;
    void Start() override;
    void Continue();
    void OnAdClick();
    // Shows the board without the popup. A tap there opens the popup again.
    void TapToViewDelegate();
    void ClosePopup(bool playSound) override;

    WeakRef<TextBrisklane> title;
    // The goals and the player's progress. The warnings don't have them.
    WeakRef<GoalList> goalsPanel;
    WeakRef<Slider> goalsProgressBar;
    WeakRef<TextBrisklane> goalsProgress;
    WeakRef<TextBrisklane> encouragement;
    WeakRef<ContinuePanel> coinsMainPanel;
    WeakRef<Label> continuePanel;  // the price
    WeakRef<Button> continueBtn;
    WeakRef<ContinuePanel> adsMainPanel;
    // Images of the ad button: for one ad, for two ads, and if no ad is ready.
    WeakRef<SceneObject> adsPanelAdsButton, adsPanel2AdsButton, adsPanelAdsNoAds;

private:
    void ShowGoals();
    void ShowAds();
    void AdsWatched(int watched);
    void ContinueLevel(const ContinuePurchase& sold);
    void OnContinue();
    void LoseLevel(bool playSound);

    std::optional<ContinueOffer> offer;
    bool withAd = false;  // an ad was available at least once
    bool answered = false;
};
BOOST_DESCRIBE_STRUCT(PreFailedNew, (BasePopup),
                      (title, goalsPanel, goalsProgressBar, goalsProgress, encouragement, coinsMainPanel, continuePanel,
                       continueBtn, adsMainPanel, adsPanelAdsButton, adsPanel2AdsButton, adsPanelAdsNoAds, Continue,
                       OnAdClick, TapToViewDelegate))

}  // namespace brisklane
