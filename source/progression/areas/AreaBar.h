#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class RewardTooltipPanel;

// How much of the current area is built, and the chest that waits at the end.
class AreaBar : public SceneInstance<AreaBar, Duplicate::Replaces> {
public:
    // Fills up by what the area has just gained.
    void MuralProgressUpdate(int deltaValue, float delay);
    void OnChestTapped();
    // Lists what can be built now, or leads on from a finished area.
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
