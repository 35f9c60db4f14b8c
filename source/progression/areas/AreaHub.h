#pragma once

#include <string>
#include <vector>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

// The button beside Play that builds the next decoration, and in a finished area the one that leads on.
class AreaHub : public SceneInstance<AreaHub, Duplicate::Replaces, HomeIcon> {
public:
    void UpdateTaskBtn();
    // Updates the task button where there may be no hub.
    static void Refresh();

    void OnBuildDelegate();
    void OnNewAreaDelegate();
    // Takes the price and stores the decoration, all or nothing; what is seen of it comes later. False when the
    // player has too few supplies.
    static bool Pay(const DecorationInfo& decoration);
    // Shows how a decoration is built that is paid for already.
    void PrepareDecorationPlacement(const DecorationInfo& decoration);

    // The grey button stands in for the task button while the player has too few supplies.
    WeakRef<SceneObject> taskBtnObj, greyTaskBtnObj, newAreaBtnObj;
    WeakRef<Label> taskButtonText, greyTaskButtonText;
    std::vector<WeakRef<Image>> thumbnails;
    // What flies from the counter to the button.
    WeakRef<SceneObject> suppliesIcon;

    void Init() override;

private:
    void Initialize() override;
    void Build(const DecorationInfo& decoration);
    Routine PlaceDecoration(DecorationInfo decoration);
    Routine Reach(eTaskVAlignment height, eTaskHAlignment side);
    Task<> OpenNextArea();
};
BOOST_DESCRIBE_STRUCT(AreaHub, (HomeIcon),
                      (taskBtnObj, greyTaskBtnObj, newAreaBtnObj, taskButtonText, greyTaskButtonText, thumbnails,
                       suppliesIcon, OnBuildDelegate, OnNewAreaDelegate))

}  // namespace brisklane
