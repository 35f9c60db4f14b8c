#pragma once

#include <vector>

#include "game/popups/BasePopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "progression/RewardSlot.h"
#include "progression/StepLooks.h"

namespace brisklane {

class CollectBar;

// Gives the player the rewards of all milestones completed since the last call, and shows them. Includes finished
// quests.
void PayMilestones();

class QuestRewardPopup : public GenericRewardPopup {
public:
    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnClaim();

    bool chestReward = false;  // if true, the reward is in a chest that opens with a tap
    WeakRef<SceneObject> goldChest;
    WeakRef<Button> claimBtn;
};
BOOST_DESCRIBE_STRUCT(QuestRewardPopup, (GenericRewardPopup), (chestReward, goldChest, claimBtn, OnClaim))

class QuestIntroPopup : public BasePopup {
public:
    void InitData() override;
    void PlayDelegate();

    WeakRef<Label> title, infoText, grandPrizeText;
    WeakRef<Image> grandPrizePicture, posterPanel;
};
BOOST_DESCRIBE_STRUCT(QuestIntroPopup, (BasePopup),
                      (title, infoText, grandPrizeText, grandPrizePicture, posterPanel, PlayDelegate))

class QuestMilestonePanel : public Component {
public:
    WeakRef<StepLooks> looks;
    WeakRef<Label> number;
    WeakRef<RewardSlot> reward;
    WeakRef<CollectBar> bar;
    WeakRef<SceneObject> tick;
};
BOOST_DESCRIBE_STRUCT(QuestMilestonePanel, (Component), (looks, number, reward, bar, tick))

// Lists all milestones, with the last one at the top.
class QuestMilestonesPopup : public BasePopup {
public:
    void InitData() override;
    void InfoDelegate();

    WeakRef<Label> title, grandPrizeText;
    WeakRef<Image> grandPrizePicture, picture;
    WeakRef<SceneObject> row;  // copied for each milestone
    WeakRef<RewardTooltipPanel> viewTooltip;

private:
    void AddRow(int milestone);
};
BOOST_DESCRIBE_STRUCT(QuestMilestonesPopup, (BasePopup),
                      (title, grandPrizeText, grandPrizePicture, picture, row, viewTooltip, InfoDelegate))

}  // namespace brisklane
