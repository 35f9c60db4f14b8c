#pragma once

#include <vector>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/AdvertOffer.h"

namespace brisklane {

class BattlePassBonusPanel;
class BattlePassPopup;
class BattlePassSlot;
class CollectBar;
class CountDownTimer;
class RewardTooltipPanel;
class StepLooks;
class TextBrisklane;

// A tier in the ladder of the season pass.
class BattlePassTierPanel : public Component {
public:
    Ref<StepLooks> looks;
    Ref<Label> countText;
    Ref<SceneObject> starObj;  // in place of the first tier's number
    Ref<BattlePassSlot> freeSlot, premiumSlot;

    void Show(BattlePassPopup& popup, int tier, int currentTier);
    // The same while the player looks on: the ground changes before their eyes.
    void Change(int currentTier);
    void TierNodeDelegate();

private:
    Ref<BattlePassPopup> screen;
    int tier = 0;
};
BOOST_DESCRIBE_STRUCT(BattlePassTierPanel, (Component),
                      (looks, countText, starObj, freeSlot, premiumSlot, TierNodeDelegate))

// The ladder of the season pass: its tiers with their rewards, the tickets of the next one, and the piggy bank at the
// end.
class BattlePassPopup : public BasePopup {
public:
    // With `tierOpened` the tier that the last tickets completed opens now.
    static void Open(bool tierOpened = false);

    void InitData() override;
    void OnClose(Completion cb) override;

    void InfoDelegate();
    void ActivateDelegate();
    void AdWatchDelegate() { doubler.Watch(); }
    void AdInfoDelegate();

    // A text beside an object.
    void Tell(const SceneObject& beside, const char* textId);
    void OnClaimed();

    Ref<SceneObject> barPanel;
    Ref<TextBrisklane> statusText;  // in place of the bar, when the piggy bank is full
    Ref<CollectBar> targetBar;      // tickets
    Ref<Label> currentTierText;
    Ref<SceneObject> coinIcon;                     // in place of the tier's number, behind the last one
    std::vector<Ref<SceneObject>> ticketPictures;  // show the season's ticket
    Ref<SceneObject> adBtnObj, adInfoBtnObj, ad2xTag;
    Ref<CountDownTimer> adActiveTimer;
    Ref<SceneObject> premiumPassActivateBtn, premiumPassActivatedBtn;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> row;  // is copied for each tier
    Ref<BattlePassBonusPanel> bonusPanel;
    Ref<RewardTooltipPanel> tooltip;

private:
    void BuildRows(int shownTier);
    void OfferDoubler();
    void ShowDoubler();
    void ScrollTo(SceneObject& shown);
    Routine ShowWholeLadder();
    Routine OpenTier(int completed);

    std::vector<Ref<BattlePassTierPanel>> panelList;
    AdvertOffer doubler{*this};
};
BOOST_DESCRIBE_STRUCT(BattlePassPopup, (BasePopup),
                      (barPanel, statusText, targetBar, currentTierText, coinIcon, ticketPictures, adBtnObj,
                       adInfoBtnObj, ad2xTag, adActiveTimer, premiumPassActivateBtn, premiumPassActivatedBtn,
                       scrollRect, row, bonusPanel, tooltip, InfoDelegate, ActivateDelegate, AdWatchDelegate,
                       AdInfoDelegate))

}  // namespace brisklane
