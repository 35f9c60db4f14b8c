#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

using namespace engine;

// Shows an area as the player has decorated it, and how a decoration is built. Stands on the area's mural, in which
// each decoration is an object with the name of its asset:
//
//   Place     appears; its children do so one after the other
//   Replace   has two children, "Old" and "New"
//   Remove    goes
//   PlaceWithOption   shows one of its children
class AreaController : public Component {
public:
    // The one of the mural on the home screen, not those of small pictures.
    static WeakRef<AreaController> Instance();

    std::string areaName;
    std::vector<WeakRef<SceneObject>> decorations;
    // How its decorations are built: clips of content/clips/decorations.xml.
    std::string spawnClip = "spawn", replaceClip = "replace", removeClip = "remove";

    bool IsBuilding() const { return building.has_value(); }
    // Shows how a decoration is built that is paid for and stored already. Answers after how many seconds the player
    // may go on.
    float StartDecoraionPlacement(const DecorationInfo& info);
    void DecorationBuildCompleted();

    // The player comes here for the first time: all that stands in the area rises from the ground.
    void Arrive();
    // Shows everything as built, whatever the player has done.
    void ShowFinished();
    // Lights up everything that is built, until it is told to end.
    void AreaCompletionEffectStart();
    void AreaCompletionEffectEnd();
    // All decorations of a finished area spring up once more.
    void LoadCompletedProject();

    SceneObject* GetDecoration(std::string_view assetName) const;
    void ShowDecoraion(std::string_view assetName, std::size_t option);

    void Wake() override;
    void Start() override;

private:
    // Whatever stands on the ground in it rises, from the middle outwards, each thing with this effect.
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
