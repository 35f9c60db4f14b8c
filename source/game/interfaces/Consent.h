// The interface of the module that stores the player's age and consent, for dialogs and settings.
#pragma once

#include <functional>

#include "engine/core/Clock.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

class Consent : public engine::ServiceInterface<Consent> {
public:
    virtual void SetAge(int /*years*/) {}
    // Returns the new state of the consent. It stays `false` if the player is too young.
    virtual bool SetGdprConsent(bool given) { return given; }

    // --- for the settings
    // True if the player is too young to decide alone, or hasn't entered an age.
    virtual bool IsCoppaUser() { return true; }
    // Asks for consent again, or, if it was given, whether to withdraw it. Returns true if a consent service is being
    // asked. `answered` is called when the player has chosen or the service has failed, but never if there is no
    // service or the player leaves the account.
    virtual bool Change(std::function<void()> /*answered*/) { return false; }
    // Deletes age and consent. Called when the player deletes the profile.
    virtual void Reset() {}
};

// The time since the game was started, excluding popups.
class ActiveTime : public engine::ServiceInterface<ActiveTime> {
public:
    virtual double Seconds() { return engine::Clock::RealTime(); }
};

}  // namespace brisklane
