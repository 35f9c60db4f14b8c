#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneSingleton.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace brisklane {

using namespace engine;

class RewardBoxHandler;
class UIIconAnimation;

// The box on the hub that fills with the stars of won levels. Each full one is opened by a tap.
class StarGiftBox : public SceneInstance<StarGiftBox, Second::Replaces> {
public:
    // As the player's state has it.
    void UpdateUserData();
    // For stars that are still on their way: those towards the next box, and the full ones.
    void Show(int stars, int boxes);
    // Another star has landed, and perhaps filled a box.
    void StarBoxStarCollected(bool isFull);
    void OnStarBoxClicked();

    Vec2 StarTarget() const { return starIcon->WorldPosition(); }

    Ref<Slider> progress;
    Ref<Label> progressText;
    Ref<SceneObject> starIcon;
    Ref<UIIconAnimation> box;
    Ref<SceneObject> count;  // shown once a box is full; holds the label
    Ref<RewardBoxHandler> celebration;

    void Start() override;
};
BOOST_DESCRIBE_STRUCT(StarGiftBox, (Component),
                      (progress, progressText, starIcon, box, count, celebration, OnStarBoxClicked))

}  // namespace brisklane
