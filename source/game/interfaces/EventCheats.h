#pragma once

#include <chrono>
#include <optional>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

// Functions of the developer menu for areas and live events. Only implemented in debug builds.
class EventCheats : public engine::ServiceInterface<EventCheats> {
public:
    // Moves to the next or previous area and returns the new index. Stays in the current area if there is no other or
    // if it isn't ready.
    virtual engine::Task<int> ChangeArea(int /*step*/) { return engine::FinishedTask(0); }
    // Sets the milestone of the weekly quest.
    virtual void SetMilestone(int /*index*/) {}

    // --- the season pass
    virtual std::optional<int> PassTier() { return {}; }
    virtual void SetPassTier(int /*index*/) {}
    // Adds a ticket, like winning a level does. Does nothing if the pass is full.
    virtual void AddTicket() {}
    virtual void EndSeasonIn(std::chrono::seconds /*time*/) {}
};

}  // namespace brisklane
