#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/LevelFinds.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace brisklane {

class CollectBar;
class RewardSlot;

// The weekly quest on the home screen: takes in what a won level collected, and pays.
class QuestIcon : public SceneInstance<QuestIcon, Second::Replaces, HomeIcon>,
                  public HomePopups<HomeTurn::Quests>,
                  public LevelFinds<FindsOf::WeeklyQuest> {
public:
    void Init() override;
    bool OpenDue(const HomeArrival& arrival) override;
    // What a won level collected.
    int Count() override;
    Sprite Picture() override;
    void Collect(SceneObject& start, std::function<void()> landed) override;
    void OnTapped();

    Ref<Image> picture;
    Ref<CollectBar> bar;
    Ref<Label> finishText;   // in place of the bar
    Ref<RewardSlot> reward;  // of the milestone that is being filled

private:
    void Initialize() override;
    void Turn();
    void ShowQuest();
    void Show();
    void TakeItems();
};
BOOST_DESCRIBE_STRUCT(QuestIcon, (HomeIcon), (picture, bar, finishText, reward, OnTapped))

}  // namespace brisklane
