#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// The player's tier of the power rush, on the home screen. The PowerRushEventPanel beside it tells the time.
class PowerRushIcon : public SceneInstance<PowerRushIcon, Duplicate::Replaces, HomeIcon> {
public:
    void Prepare() override;
    void Init() override;
    // --- called by the clips
    void ChangeSpriteToNewTier();
    void PlayThunderSound();

    WeakRef<Image> tierImage;
    WeakRef<ClipPlayer> clips;

private:
    void Initialize() override;
    void ShowTier(int tier);
    void ChangeTier(int to);

    int shownTier = 0, newTier = 0;
};
BOOST_DESCRIBE_STRUCT(PowerRushIcon, (HomeIcon), (tierImage, clips, ChangeSpriteToNewTier, PlayThunderSound))

}  // namespace brisklane
