#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class RewardBoxHandler;
class UIIconAnimation;

// The box on the hub that fills with the stars of won levels. Each full one is opened by a tap.
class StarGiftBox : public SceneInstance<StarGiftBox, Duplicate::Replaces> {
public:
    // Shows the stars that the player owns.
    void UpdateUserData();
    // Shows fewer while some still fly here: `stars` towards the next box, and `boxes` full ones.
    void Show(int stars, int boxes);
    // Another star has landed, and perhaps filled a box.
    void StarBoxStarCollected(bool isFull);
    void OnStarBoxClicked();

    Vec2 StarTarget() const { return starIcon->WorldPosition(); }

    WeakRef<Slider> progress;
    WeakRef<Label> progressText;
    WeakRef<SceneObject> starIcon;
    WeakRef<UIIconAnimation> box;
    WeakRef<SceneObject> count;  // shown once a box is full; holds the label
    WeakRef<RewardBoxHandler> celebration;

    void Start() override;
};
BOOST_DESCRIBE_STRUCT(StarGiftBox, (Component),
                      (progress, progressText, starIcon, box, count, celebration, OnStarBoxClicked))

}  // namespace brisklane
