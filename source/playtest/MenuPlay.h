#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"
#include "game/BoostType.h"

namespace brisklane {

using namespace engine;

// One booster to take along into a trial.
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

// What a trial shows between two tries: the level's goals and best result, and the boosters to take along.
class MenuPlay : public Component {
public:
    void Play();
    void Help();

    std::vector<WeakRef<SceneObject>> stars;
    std::vector<WeakRef<SceneObject>> ground;  // the layers to break, for levels that have some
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
