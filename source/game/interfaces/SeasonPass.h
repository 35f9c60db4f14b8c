#pragma once

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

// What the lives and the screens around a level ask of the season pass.
class SeasonPass : public engine::ServiceInterface<SeasonPass> {
public:
    virtual bool IsActive() { return false; }
    virtual bool IsPremiumPassActivated() { return false; }
    // The bonus bank has no room: more tickets bring nothing.
    virtual bool IsPiggyFull() { return false; }
    virtual engine::Sprite TicketIcon() { return {}; }

    // Tickets that were won with the last level and have not moved into the bar yet.
    virtual int PendingTickets() { return 0; }
    virtual bool IsTicketDoublerActivated() { return false; }
    // For a watched advert: starts the doubler, and doubles and saves what is pending.
    virtual void DoubleTickets() {}

    // Shows the premium pass for sale inside a popup that offers to go on with a level, which gets more moves with it.
    virtual void OfferInLevel(engine::SceneObject& /*popup*/) {}
};

}  // namespace brisklane
