#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

// A booster that the player can take into the next try.
class PreBoost : public Component {
public:
    void Show(BoostType booster);
    void OnPressed();
    void OnInfo();

    WeakRef<Image> icon;
    WeakRef<Label> count;
    WeakRef<SceneObject> tick;

    void Update() override;

private:
    int Owned() const;
    BoostType kind = BoostType::None;
};
BOOST_DESCRIBE_STRUCT(PreBoost, (Component), (icon, count, tick, OnPressed, OnInfo))

// The screen between two tries of a playtest. It shows the level's goals, the best result, and boosters for the next
// try.
class MenuPlay : public Component {
public:
    void Play();
    void Help();

    std::vector<WeakRef<SceneObject>> stars;
    std::vector<WeakRef<SceneObject>> ground;  // shown if the level has layers to break
    WeakRef<SceneObject> boosts;
    WeakRef<SceneObject> boostsTitle;
    Template boost;

    void Enabled() override;
    void Update() override;  // the back key ends the program

private:
    void ShowBoosts();
};
BOOST_DESCRIBE_STRUCT(MenuPlay, (Component), (stars, ground, boosts, boostsTitle, boost, Play, Help))

}  // namespace brisklane
