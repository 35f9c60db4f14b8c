#pragma once

#include <functional>

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

// Whose finds fly home after a won level: home/StarCollectionNew.cpp lets them.
enum class FindsOf { SeasonPass, WeeklyQuest };

// What a won level brought for a running event. It flies to the event's icon when the player comes home.
template <FindsOf event>
class LevelFinds : public engine::ServiceInterface<LevelFinds<event>> {
public:
    virtual int Count() { return 0; }
    virtual engine::Sprite Picture() { return {}; }
    // Moves them into the event's bar, shown by a flight from `start`. Rewards that they earn open unforced popups:
    // those come before all that is still due at home. `landed` is called once in any case.
    virtual void Collect(engine::SceneObject& /*start*/, std::function<void()> landed) { landed(); }
};

}  // namespace brisklane
