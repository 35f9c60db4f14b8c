#pragma once

#include <chrono>
#include <optional>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

// What the developer menu changes in the areas and the live events. Nobody answers outside of debug builds.
class EventCheats : public engine::ServiceInterface<EventCheats> {
public:
    // To the next area or the one before it; stays where there is none, or none that is ready. Answers the new index.
    virtual engine::Task<int> ChangeArea(int /*step*/) { return engine::FinishedTask(0); }
    // Of the weekly quest.
    virtual void SetMilestone(int /*index*/) {}

    // --- the season pass
    // None while no season runs.
    virtual std::optional<int> PassTier() { return {}; }
    virtual void SetPassTier(int /*index*/) {}
    // Gives a ticket as a won level does, while the pass has room for it.
    virtual void AddTicket() {}
    virtual void EndSeasonIn(std::chrono::seconds /*time*/) {}
};

}  // namespace brisklane
