#pragma once

#include <vector>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

class BattlePassBonusPanel;
class BattlePassPopup;
class BattlePassSlot;
class CollectBar;
class RewardTooltipPanel;
class StepLooks;

class BattlePassTierPanel : public Component {
public:
    WeakRef<StepLooks> looks;
    WeakRef<Label> countText;
    WeakRef<SceneObject> starObj;
    WeakRef<BattlePassSlot> freeSlot, premiumSlot;

    void Show(BattlePassPopup& popup, int tier, int currentTier);
    // Like `Show`, but animates the change.
    void Change(int currentTier);
    void TierNodeDelegate();

private:
    WeakRef<BattlePassPopup> screen;
    int tier = 0;
};
BOOST_DESCRIBE_STRUCT(BattlePassTierPanel, (Component),
                      (looks, countText, starObj, freeSlot, premiumSlot, TierNodeDelegate))

// The season pass: its tiers with their rewards, the tickets for the next tier, and the piggy bank at the end.
class BattlePassPopup : public BasePopup {
public:
    // If `tierOpened` is true, shows how the last completed tier opens.
    static void Open(bool tierOpened = false);

    void InitData() override;
    void OnClose(Completion cb) override;

    void InfoDelegate();
    void ActivateDelegate();
    void AdWatchDelegate() { doubler.Watch(); }
    void AdInfoDelegate();

    void ShowInfo(const SceneObject& beside, const char* textId);
    void OnClaimed();
    // Starts the tutorial about rewards, unless there is no free reward to point to.
    void ExplainRewards();

    WeakRef<SceneObject> barPanel;
    WeakRef<TextBrisklane> statusText;
    WeakRef<CollectBar> targetBar;  // tickets
    WeakRef<Label> currentTierText;
    WeakRef<SceneObject> coinIcon;
    std::vector<WeakRef<SceneObject>> ticketPictures;
    WeakRef<SceneObject> adBtnObj, adInfoBtnObj, ad2xTag;
    WeakRef<CountDownTimer> adActiveTimer;
    WeakRef<SceneObject> premiumPassActivateBtn, premiumPassActivatedBtn;
    WeakRef<ScrollView> scrollRect;
    WeakRef<SceneObject> row;  // copied for each tier
    WeakRef<BattlePassBonusPanel> bonusPanel;
    WeakRef<RewardTooltipPanel> tooltip;

private:
    void BuildRows(int shownTier);
    void OfferDoubler();
    void ShowDoubler();
    // The row that the tutorial about rewards will point to. `nullptr` if the player has seen this tutorial, or has no
    // free reward to claim.
    SceneObject* RowToExplain() const;
    void ScrollTo(SceneObject& shown);
    Routine ScrollThroughTiers();
    Routine OpenTier(int completed);

    std::vector<WeakRef<BattlePassTierPanel>> panelList;
    RewardedAdOffer doubler{*this};
};
BOOST_DESCRIBE_STRUCT(BattlePassPopup, (BasePopup),
                      (barPanel, statusText, targetBar, currentTierText, coinIcon, ticketPictures, adBtnObj,
                       adInfoBtnObj, ad2xTag, adActiveTimer, premiumPassActivateBtn, premiumPassActivatedBtn,
                       scrollRect, row, bonusPanel, tooltip, InfoDelegate, ActivateDelegate, AdWatchDelegate,
                       AdInfoDelegate))

}  // namespace brisklane
