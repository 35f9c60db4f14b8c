#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace brisklane {

// Lists the decorations that can be built now.
class TasksPopup : public BasePopup {
public:
    static void Open();

    void InitData() override;

    Ref<Label> headerTxt;
    Ref<Slider> buildProgressBar;
    Ref<SceneObject> frame;  // has room for three tasks, and shrinks for fewer
    Ref<SceneObject> taskContents;
    Template decorationInfoPanelPrefab;
};
BOOST_DESCRIBE_STRUCT(TasksPopup, (BasePopup),
                      (headerTxt, buildProgressBar, frame, taskContents, decorationInfoPanelPrefab))

}  // namespace brisklane
