#pragma once

#include <functional>

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

// The events whose items fly to the hub after a won level. home/StarCollectionNew.cpp starts the flights.
enum class ItemEvent { SeasonPass, WeeklyQuest };

// The items that the player has collected for an event in a won level. They fly to the event's icon at the hub.
template <ItemEvent event>
class EventItems : public engine::ServiceInterface<EventItems<event>> {
public:
    virtual int Count() { return 0; }
    virtual engine::Sprite Picture() { return {}; }
    // Adds the items to the event's progress, and shows their flight from `start`. Rewards open in popups that aren't
    // forced, before everything else that is due at the hub. `landed` is called exactly once.
    virtual void Collect(engine::SceneObject& /*start*/, std::function<void()> landed) { landed(); }
};

}  // namespace brisklane
