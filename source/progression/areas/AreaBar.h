#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class RewardTooltipPanel;

class AreaBar : public SceneInstance<AreaBar, Duplicate::DestroyOldObject> {
public:
    void MuralProgressUpdate(int deltaValue, float delay);
    void OnChestTapped();
    // Lists what can be built now. If the area is complete, leads on to the next one.
    void OnBarTapped();

    WeakRef<Label> muralNameText, muralProgressText, finishedText;
    WeakRef<Slider> muralProgress;
    WeakRef<SceneObject> chest;
    WeakRef<RewardTooltipPanel> tooltip;

private:
    void Initialize() override;
    void ShowArea();
    Routine Fill(int deltaValue, float delay);
};
BOOST_DESCRIBE_STRUCT(AreaBar, (Component),
                      (muralNameText, muralProgressText, finishedText, muralProgress, chest, tooltip, OnChestTapped,
                       OnBarTapped))

}  // namespace brisklane
