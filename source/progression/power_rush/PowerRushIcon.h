#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace engine {
class ClipPlayer;
class Image;
class Label;
}  // namespace engine

namespace brisklane {

// The power rush on the home screen: the player's tier, and how long the event still runs.
class PowerRushIcon : public SceneInstance<PowerRushIcon, Second::Replaces, HomeIcon> {
public:
    void Init() override;
    void OnTapped();
    // --- called by the clips
    void ChangeSpriteToNewTier();
    void PlayThunderSound();

    Ref<Image> tierImage;
    Ref<ClipPlayer> clips;
    Ref<Label> timer;

private:
    void Initialize() override;
    void UpdateTime();
    void ShowTier(int tier);
    void ChangeTier(int from, int to);

    int newTier = 0;
};
BOOST_DESCRIBE_STRUCT(PowerRushIcon, (HomeIcon),
                      (tierImage, clips, timer, OnTapped, ChangeSpriteToNewTier, PlayThunderSound))

}  // namespace brisklane
