#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class RewardTooltipPanel;

// Lists the decorations that can be built now.
class TasksPopup : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void ChestIconClick();

    Ref<Label> headerTxt;
    Ref<Slider> buildProgressBar;
    Ref<Label> buildProgressText;
    Ref<SceneObject> frame;  // has room for three tasks, and shrinks for fewer
    Ref<SceneObject> taskContents;
    Template decorationInfoPanelPrefab;
    Ref<RewardTooltipPanel> tooltip;  // what waits in the chest at the end of the area
};
BOOST_DESCRIBE_STRUCT(TasksPopup, (BasePopup),
                      (headerTxt, buildProgressBar, buildProgressText, frame, taskContents, decorationInfoPanelPrefab,
                       tooltip, ChestIconClick))

}  // namespace brisklane
