#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

using namespace engine;

// Shows an area with the player's decorations, and animates how they are built. This component is on the area's mural,
// where each decoration is an object with the name of its asset. The type of a decoration defines what happens when it
// is built:
//
//   Place             it appears, with its children one after the other
//   Replace           its child "New" takes the place of "Old"
//   Remove            it disappears
//   PlaceWithOption   one of its children appears
class AreaController : public Component {
public:
    // The controller of the mural at the hub, or `nullptr`. Small pictures of areas have their own controllers.
    static WeakRef<AreaController> Instance();

    std::string areaName;
    std::vector<WeakRef<SceneObject>> decorations;
    // The clips for building decorations, from content/clips/decorations.xml. The effect of `removeClip` is the
    // template with the same name in content/templates/effects.
    std::string spawnClip = "spawn", replaceClip = "replace", removeClip = "remove";

    bool IsBuilding() const { return building.has_value(); }
    // Animates the building of a decoration that is already paid for and saved. Returns after how many seconds the
    // player may continue.
    float StartDecoraionPlacement(const DecorationInfo& info);
    void DecorationBuildCompleted();

    // Call this when the player enters the area for the first time. Everything on the ground rises.
    void PlayArrival();
    // Shows all decorations as built, even if the player hasn't built them.
    void ShowFinished();
    // Makes everything that has been built shine, until `AreaCompletionEffectEnd` is called.
    void AreaCompletionEffectStart();
    void AreaCompletionEffectEnd();
    // Makes all decorations of a completed area spring up again.
    void LoadCompletedProject();

    SceneObject* GetDecoration(std::string_view assetName) const;
    void ShowDecoraion(std::string_view assetName, std::size_t option);

    void Wake() override;
    void Start() override;

private:
    // Makes everything that stands on the ground rise, from the middle outwards. Each object shows `effect`.
    void Rise(const SceneObject& whole, const char* effect = nullptr);
    Routine Appear(WeakRef<SceneObject> decoration, const char* effect);
    Routine LightUp();
    Routine SpringUp();
    void Sparkle(std::string assetName);

    WeakRef<SceneObject> completedVfx;
    std::optional<DecorationInfo> building;
    bool isLit = false;
};
BOOST_DESCRIBE_STRUCT(AreaController, (Component), (areaName, decorations, spawnClip, replaceClip, removeClip))

}  // namespace brisklane
