#pragma once

#include "engine/core/ServiceInterface.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

class SeasonPass : public engine::ServiceInterface<SeasonPass> {
public:
    virtual bool IsActive() { return false; }
    virtual bool IsPremiumPassActivated() { return false; }
    // True if the bonus bank is full, so that more tickets bring nothing.
    virtual bool IsPiggyFull() { return false; }
    virtual engine::Sprite TicketIcon() { return {}; }

    // Tickets from the last level that haven't been added to the progress bar yet.
    virtual int PendingTickets() { return 0; }
    virtual bool IsTicketDoublerActivated() { return false; }
    // Call this when the player has watched an ad. Activates the doubler, and adds the tickets of the last level once
    // more.
    virtual void DoubleTickets() {}

    // Adds an offer for the premium pass to a popup that lets the player continue a level. Buying it also gives extra
    // moves.
    virtual void OfferInLevel(engine::SceneObject& /*frame*/) {}
};

}  // namespace brisklane
