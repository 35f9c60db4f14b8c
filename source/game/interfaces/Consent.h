// What dialogs and settings ask of the room that keeps the player's age and consent.
#pragma once

#include <functional>

#include "engine/core/Clock.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

class Consent : public engine::ServiceInterface<Consent> {
public:
    virtual void SetAge(int /*years*/) {}
    // Answers what holds now: whoever is too young can't give it.
    virtual bool SetGdprConsent(bool given) { return given; }

    // --- for the settings
    // Too young to connect an account or to be asked about adverts; so is who has told no age.
    virtual bool IsCoppaUser() { return true; }
    // Asks the player anew, or, where consent was given, whether to take it back. Calls when that has been answered.
    // True while a service is being asked; it may also fail and never answer.
    virtual bool Change(std::function<void()> /*answered*/) { return false; }
    // Forgets age and consent, as a part of deleting the profile.
    virtual void Reset() {}
};

// Seconds that the player has spent on the screens themselves, without those in popups.
class ActiveTime : public engine::ServiceInterface<ActiveTime> {
public:
    virtual double Seconds() { return engine::Clock::RealTime(); }
};

}  // namespace brisklane
