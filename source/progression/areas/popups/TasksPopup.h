/*
 * The popup with the open tasks of the current area, its build progress, and a chest icon that
 * shows the area's reward in a tooltip.
 */
#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class RewardTooltipPanel;

class TasksPopup : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void ChestIconClick();

    WeakRef<Label> headerTxt;
    WeakRef<Slider> buildProgressBar;
    WeakRef<Label> buildProgressText;
    WeakRef<SceneObject> frame;  // has room for three tasks, and shrinks if there are fewer
    // Should hold nothing but the rows, because the number of its children determines the height
    // of the frame.
    WeakRef<SceneObject> taskContents;
    Template decorationInfoPanelPrefab;
    WeakRef<RewardTooltipPanel> tooltip;
};
BOOST_DESCRIBE_STRUCT(TasksPopup, (BasePopup),
                      (headerTxt, buildProgressBar, buildProgressText, frame, taskContents, decorationInfoPanelPrefab,
                       tooltip, ChestIconClick))

}  // namespace brisklane
