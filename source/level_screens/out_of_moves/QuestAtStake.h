#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
class Slider;
}  // namespace engine

namespace brisklane {

using namespace engine;

class RewardRow;

// Shows how far the quest would come with what the level has brought so far.
class QuestAtStake : public Component {
public:
    void Start() override;

    Ref<Image> icon;
    Ref<Slider> QuestProgressBarOld;
    Ref<Slider> QuestProgressBarNew;
    Ref<Label> progress;
    Ref<Label> text;
    Ref<RewardRow> reward;
    // In place of the reward when it is more than one thing.
    Ref<SceneObject> goldChest;
    Ref<SceneObject> effect;

private:
    Routine UpdateQuestBarCor(int start, int end, int target);
    void ShowProgress(int value, int target);
};
BOOST_DESCRIBE_STRUCT(QuestAtStake, (Component),
                      (icon, QuestProgressBarOld, QuestProgressBarNew, progress, text, reward, goldChest, effect))

}  // namespace brisklane
