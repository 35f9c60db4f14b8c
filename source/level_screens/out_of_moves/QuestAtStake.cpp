/*
 * Fills a panel with the next milestone of the weekly quest, and animates the progress that this
 * level's items would add. Both bars start at the count collected so far. Only the new one then
 * grows, so the distance between them is what the player would lose. Without a quest or a next
 * milestone, the panel hides itself.
 */
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/rewards/RewardRow.h"
#include "game/texts/LanguageManager.h"
#include "level_screens/leaving/LevelStakes.h"

namespace brisklane {

using namespace engine;

class QuestAtStake : public Component {
public:
    void Start() override;

    WeakRef<Image> icon;
    WeakRef<Slider> QuestProgressBarOld;
    WeakRef<Slider> QuestProgressBarNew;
    WeakRef<Label> progress;
    WeakRef<Label> text;
    WeakRef<RewardRow> reward;
    // Replaces the reward if that consists of several things.
    WeakRef<SceneObject> goldChest;
    WeakRef<SceneObject> effect;

private:
    Routine UpdateQuestBarCor(int start, int end, int target);
    void ShowProgress(int value, int target);
};
BOOST_DESCRIBE_STRUCT(QuestAtStake, (Component),
                      (icon, QuestProgressBarOld, QuestProgressBarNew, progress, text, reward, goldChest, effect))

DESCRIBE_COMPONENT(QuestAtStake);

constexpr double growthDelay = 0.5;  // seconds
// The share of the distance covered in each frame, so the growth takes at most about 50 frames,
// however many items were found.
constexpr double fixedStep = 0.02;

void QuestAtStake::Start() {
    const auto quest = WeeklyQuest::Get().Progress();
    const auto milestone = WeeklyQuest::Get().NextMilestone();
    Object().SetActive(quest && milestone);
    if (!quest || !milestone) return;

    const int found = LevelStakes::Now().questItems;
    icon->sprite = WeeklyQuest::Get().Icon();
    for (const WeakRef<Slider>& bar : {QuestProgressBarOld, QuestProgressBarNew}) {
        bar->SetMax(static_cast<float>(milestone->Target));
        bar->SetValue(static_cast<float>(milestone->Collected));
    }
    ShowProgress(milestone->Collected, milestone->Target);
    const LanguageManager& texts = LanguageManager::Instance();
    // With 40 of 50 collected and 5 found, the text names the 5 items that would be lost. With 10
    // found, the milestone would be reached, so the text speaks of the reward.
    text->text = milestone->Collected + found < milestone->Target ? texts.GetFormattedText(LoseTextOf(quest->Id), found)
                                                                  : texts.GetTextFromID("strQuestRewardLose");
    const std::vector<RewardItem> items = RewardItems(milestone->Reward);
    // One item fills the row, and several are shown as the chest. With none, both stay hidden.
    reward->Object().SetActive(items.size() == 1);
    if (items.size() == 1) reward->Show(items.front());
    if (milestone->IsLast && milestone->Reward.CoinReward > 0) reward->icon->sprite = "events/grand_prize";
    goldChest->SetActive(items.size() > 1);
    effect->SetActive(false);
    StartRoutine(UpdateQuestBarCor(milestone->Collected, milestone->Collected + found, milestone->Target));
}

void QuestAtStake::ShowProgress(int value, int target) {
    QuestProgressBarNew->SetValue(static_cast<float>(value));
    progress->text = fmt::format("{}/{}", value, target);
}

// Counts up to the target at most. From 10 to 130 with a target of 100, end becomes 100 and step
// is 2 (1.8 rounded up), so the bar shows 10, 12 and so on to 98.
Routine QuestAtStake::UpdateQuestBarCor(int start, int end, int target) {
    co_await Seconds(growthDelay);
    end = std::min(end, target);
    // Rounding up keeps the step at 1 or more whenever there is a distance to cover. A step of 0
    // would never end the loop.
    const int step = static_cast<int>(std::ceil(fixedStep * (end - start)));
    for (int value = start; value < end; value += step) {
        ShowProgress(value, target);
        co_await NextFrame();
    }
    // The loop stops short of end, so the exact value is shown here.
    ShowProgress(end, target);
    effect->SetActive(end == target);
}

}  // namespace brisklane
