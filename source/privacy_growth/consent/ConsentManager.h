#pragma once

#include "engine/core/Exception.h"
#include "engine/core/Singleton.h"
#include "privacy_growth/consent/ConsentData.h"
#include "sdk/AdvertisingIdHelper.h"

namespace brisklane {

// The player is too young for it, or has told no age.
class NotAllowedException : public engine::Exception {
    using Exception::Exception;
};

// Keeps the record of the player's age and consent, in a file of its own: it belongs to the device, not to the profile.
// Main thread.
class ConsentManager : public engine::Singleton<ConsentManager> {
public:
    const ConsentData& GetData() const { return data; }
    // Where else the record may be known. They are asked in this order while the device has no file, and what the first
    // one knows becomes the file. One that was added before stays where it is.
    using Resolver = std::optional<ConsentData> (*)();
    void AddResolver(Resolver resolver);
    // At each start of the game, before anything else.
    void Load();

    // The player grows older from today on. Any number is taken; one that is no age leaves the player a child.
    void SetAge(int age);
    // To refuse is always allowed; a yes that the player may not give throws NotAllowedException.
    void SetGdprConsent(bool given);
    // Throws NotAllowedException; for everything that only a player who is old enough decides alone.
    void ThrowIfNotAllowed() const;
    // The player's profile is being deleted.
    void ResetConsentData();

    // True when the id is withheld: then one of zeros comes at once. Throws while the age is unknown.
    bool RequestAdvertisingIdentifierAsync(AdvertisingIdHelper::Callback callback) const;

private:
    bool ReadFile();
    ConsentData Resolve() const;
    void SaveData() const;

    ConsentData data;
    std::vector<Resolver> resolvers;
};

// Earlier versions of the game kept the answers in the profile alone; it also travels to the player's next device.
std::optional<ConsentData> ConsentMigrator();

}  // namespace brisklane
