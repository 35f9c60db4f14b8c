#pragma once

#include <vector>

#include "game/popups/BasePopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "progression/RewardSlot.h"
#include "progression/StepLooks.h"

namespace brisklane {

class CollectBar;

// Gives the player what the milestones hold that were reached since the last time, also of a quest that is over, and
// tells so.
void PayMilestones();

// What milestones have paid.
class QuestRewardPopup : public GenericRewardPopup {
public:
    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnClaim();

    bool chestReward = false;  // it waits in a chest, which opens with a tap
    Ref<SceneObject> goldChest;
    Ref<Button> claimBtn;
};
BOOST_DESCRIBE_STRUCT(QuestRewardPopup, (GenericRewardPopup), (chestReward, goldChest, claimBtn, OnClaim))

// What the quest is about.
class QuestIntroPopup : public BasePopup {
public:
    void InitData() override;
    void PlayDelegate();

    Ref<Label> title, infoText, grandPrizeText;
    Ref<Image> posterPanel;
};
BOOST_DESCRIBE_STRUCT(QuestIntroPopup, (BasePopup), (title, infoText, grandPrizeText, posterPanel, PlayDelegate))

// A milestone in the list.
class QuestMilestonePanel : public Component {
public:
    Ref<StepLooks> looks;
    Ref<Label> number;
    Ref<RewardSlot> reward;
    Ref<CollectBar> bar;  // of the one that is being filled
    Ref<SceneObject> tick;
};
BOOST_DESCRIBE_STRUCT(QuestMilestonePanel, (Component), (looks, number, reward, bar, tick))

// All milestones, the last one on top.
class QuestMilestonesPopup : public BasePopup {
public:
    void InitData() override;
    void InfoDelegate();

    Ref<Label> title, grandPrizeText;
    Ref<Image> picture;
    Ref<SceneObject> row;  // is copied for each milestone
    Ref<RewardTooltipPanel> viewTooltip;

private:
    void AddRow(int milestone);
};
BOOST_DESCRIBE_STRUCT(QuestMilestonesPopup, (BasePopup),
                      (title, grandPrizeText, picture, row, viewTooltip, InfoDelegate))

}  // namespace brisklane
