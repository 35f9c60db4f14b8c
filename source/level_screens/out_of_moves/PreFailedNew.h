#pragma once

#include <optional>

#include "game/popups/BasePopup.h"
#include "level_screens/out_of_moves/ContinueOffer.h"

namespace brisklane {

class ContinuePanel;
class GoalList;
struct SoldContinue;

// Offers to go on when a level's limit is used up: for coins, for adverts, or with the season pass. Whoever declines is
// warned of what the running events would lose, once for the quest and once for the rest; then the level is lost.
class PreFailedNew : public BasePopup {
public:
    static void Open(eGamePopups stage = eGamePopups::PREFAILED_INGAME);

    void InitData() override;
    void Start() override;
    void Continue();
    void OnAdClick();
    // A look at the board; a tap there comes back.
    void TapToViewDelegate();
    void ClosePopup(bool playSound) override;

    WeakRef<TextBrisklane> title;
    // The goals and how far they are; missing in the warnings.
    WeakRef<GoalList> goalsPanel;
    WeakRef<Slider> goalsProgressBar;
    WeakRef<TextBrisklane> goalsProgress;
    WeakRef<TextBrisklane> encouragement;
    WeakRef<ContinuePanel> coinsMainPanel;
    WeakRef<Label> continuePanel;  // the price
    WeakRef<Button> continueBtn;
    WeakRef<ContinuePanel> adsMainPanel;
    // The button's faces: for one advert, for two, and for none that is ready.
    WeakRef<SceneObject> adsPanelAdsButton, adsPanel2AdsButton, adsPanelAdsNoAds;

private:
    void ShowGoals();
    void ShowAds();
    void AdsWatched(int watched);
    void GoOn(const SoldContinue& sold);
    void OnContinue();
    void LoseLevel(bool playSound);

    std::optional<ContinueOffer> offer;
    bool withAd = false;  // an advert could be watched at least once
    bool answered = false;
};
BOOST_DESCRIBE_STRUCT(PreFailedNew, (BasePopup),
                      (title, goalsPanel, goalsProgressBar, goalsProgress, encouragement, coinsMainPanel, continuePanel,
                       continueBtn, adsMainPanel, adsPanelAdsButton, adsPanel2AdsButton, adsPanelAdsNoAds, Continue,
                       OnAdClick, TapToViewDelegate))

}  // namespace brisklane
