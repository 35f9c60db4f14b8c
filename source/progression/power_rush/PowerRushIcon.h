#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// Shows the player's power rush tier at the hub. `PowerRushEventPanel` on the same object shows the time.
class PowerRushIcon : public SceneInstance<PowerRushIcon, Duplicate::DestroyOldObject, HomeIcon> {
public:
    void Prepare() override;
    void Init() override;
    // --- called by animation clips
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
