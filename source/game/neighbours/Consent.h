// What the dialogs about age and privacy tell the room that keeps the player's consent.
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Neighbour.h"

namespace brisklane {

class Consent : public engine::Neighbour<Consent> {
public:
    virtual void SetAge(int /*years*/) {}
    // Answers what holds now: whoever is too young can't give it.
    virtual bool SetGdprConsent(bool given) { return given; }
};

// Seconds that the player has spent on the screens themselves, without those in popups.
class ActiveTime : public engine::Neighbour<ActiveTime> {
public:
    virtual double Seconds() { return engine::Clock::RealTime(); }
};

}  // namespace brisklane
