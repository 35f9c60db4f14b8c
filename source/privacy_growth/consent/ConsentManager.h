#pragma once

#include "engine/core/Exception.h"
#include "engine/core/Singleton.h"
#include "privacy_growth/consent/ConsentData.h"
#include "sdk/AdvertisingIdHelper.h"

namespace brisklane {

// Thrown if the player is too young or hasn't entered an age.
class NotAllowedException : public engine::Exception {
    using Exception::Exception;
};

// Saves the player's age and consent in a file of its own, because they belong to the device and not to the profile.
// Main thread.
class ConsentManager : public engine::Singleton<ConsentManager> {
public:
    const ConsentData& GetData() const { return data; }
    // Other sources of the data. If the device has no file, they are tried in this order, and the first result is
    // saved. Adding the same resolver again changes nothing.
    using Resolver = std::optional<ConsentData> (*)();
    void AddResolver(Resolver resolver);
    // Call this at each start of the game, before anything else.
    void Load();

    // The age increases every year from the day on which it was entered, which is today by default. Any number is
    // accepted; if it isn't a valid age, the player counts as a child.
    void SetAge(int age, std::optional<engine::DateTime> entered = {});
    // Players can always refuse. Throws `NotAllowedException` if they agree but aren't allowed to.
    void SetGdprConsent(bool given);
    // Throws `NotAllowedException` if the player isn't old enough to decide alone.
    void ThrowIfNotAllowed() const;
    void ResetConsentData();

    // Returns true if the id is withheld, as it always is without an ad network. `callback` then receives an id of
    // zeros immediately. Throws if the age is unknown.
    bool RequestAdvertisingIdentifierAsync(AdvertisingIdHelper::Callback callback) const;

private:
    bool ReadFile();
    ConsentData Resolve() const;
    void SaveData() const;

    ConsentData data;
    std::vector<Resolver> resolvers;
};

// Reads the player's age and consent from the profile. Earlier versions saved them only there, and the profile also
// moves to the player's next device.
std::optional<ConsentData> ConsentMigrator();

}  // namespace brisklane
