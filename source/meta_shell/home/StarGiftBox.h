#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class RewardBoxHandler;
class UIIconAnimation;

// The box at the hub that collects the stars of won levels. A tap opens a full box.
class StarGiftBox : public SceneInstance<StarGiftBox, Duplicate::DestroyOldObject> {
public:
    // Shows the player's stars, except those of a won level that are still to fly here.
    void UpdateUserData();
    // Shows other numbers while stars are still flying here: `stars` for the next box, and `boxes` full ones.
    void Show(int stars, int boxes);
    // Plays the animation for a star that has landed. `isFull` means that the star has filled a box.
    void StarBoxStarCollected(bool isFull);
    void OnStarBoxClicked();

    Vec2 StarTarget() const { return starIcon->WorldPosition(); }

    WeakRef<Slider> progress;
    WeakRef<Label> progressText;
    WeakRef<SceneObject> starIcon;
    WeakRef<UIIconAnimation> box;
    WeakRef<SceneObject> count;  // visible if a box is full; contains the label
    WeakRef<RewardBoxHandler> celebration;

    void Start() override;
};
BOOST_DESCRIBE_STRUCT(StarGiftBox, (Component),
                      (progress, progressText, starIcon, box, count, celebration, OnStarBoxClicked))

}  // namespace brisklane
