#pragma once

#include <string>
#include <vector>

#include "engine/core/Task.h"
#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

class TextBrisklane;

// The button next to Play that builds the next decoration. In a completed area, another button leads to the next area.
class AreaHub : public SceneInstance<AreaHub, Duplicate::DestroyOldObject, HomeIcon> {
public:
    void UpdateTaskBtn();
    static void Refresh();

    void OnBuildDelegate();
    void OnNewAreaDelegate();
    // Takes the price and saves the decoration in one transaction, before anything is animated. Returns false if the
    // player doesn't have enough supplies.
    static bool Pay(const DecorationInfo& decoration);
    // Animates the building of a decoration that is already paid for.
    void PrepareDecorationPlacement(const DecorationInfo& decoration);

    // The grey button replaces the task button if the player doesn't have enough supplies.
    WeakRef<SceneObject> taskBtnObj, greyTaskBtnObj, newAreaBtnObj;
    WeakRef<Label> taskButtonText, greyTaskButtonText;
    WeakRef<Image> newAreaPicture;
    WeakRef<TextBrisklane> newAreaText;
    std::vector<WeakRef<Image>> thumbnails;
    WeakRef<SceneObject> suppliesIcon;

    void Prepare() override;
    void Init() override;

private:
    void Initialize() override;
    void Build(const DecorationInfo& decoration);
    Routine PlaceDecoration(DecorationInfo decoration);
    Routine PlayBuildAction(eTaskVAlignment height, eTaskHAlignment side);
    Task<> OpenNextArea();
};
BOOST_DESCRIBE_STRUCT(AreaHub, (HomeIcon),
                      (taskBtnObj, greyTaskBtnObj, newAreaBtnObj, taskButtonText, greyTaskButtonText, newAreaPicture,
                       newAreaText, thumbnails, suppliesIcon, OnBuildDelegate, OnNewAreaDelegate))

}  // namespace brisklane
