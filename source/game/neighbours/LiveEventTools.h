#pragma once

#include <optional>

#include "engine/core/Neighbour.h"
#include "engine/core/Task.h"

namespace brisklane {

// What the developer menu changes in the rooms above: the areas, and the events of these days.
class LiveEventTools : public engine::Neighbour<LiveEventTools> {
public:
    virtual int AreaIndex() { return 0; }
    // To the next area or the one before it; stays where there is none, or none that is ready. Answers the new index.
    virtual engine::Task<int> ChangeArea(int /*step*/) { return engine::FinishedTask(0); }
};

class EventTools : public engine::Neighbour<EventTools> {
public:
    struct Milestone {
        int index;
        int count;
    };
    // Of the weekly quest; none while none runs.
    virtual std::optional<Milestone> QuestMilestone() { return {}; }
    virtual void SetQuestMilestone(int /*index*/) {}
    // Gives a ticket as a won level does, while the pass has room for it.
    virtual void AddPassTicket() {}
    // Of the season pass; none while none runs.
    virtual std::optional<int> PassTier() { return {}; }
    virtual void SetPassTier(int /*index*/) {}
    // Brings the player to the next tier of the power rush, up to the last one.
    virtual void RaisePowerRush() {}
    // Lets the running season end in half a minute.
    virtual void EndSeasonPass() {}
    virtual void RestartPowerRush() {}
};

}  // namespace brisklane
