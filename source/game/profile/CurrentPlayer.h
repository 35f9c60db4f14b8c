#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Knows which player uses this device. Subscribe to these events if you send data about the player to third-party SDKs,
// or keep data for them. When an event is raised, send the current state again, or stop. Main thread only.
class CurrentPlayer : public engine::Singleton<CurrentPlayer> {
public:
    // Another player may follow. Drop everything that belongs to the previous player, such as loaded ads and data that
    // third-party SDKs have returned.
    engine::Event<> Left;
    // Raised after `Left` if the player has deleted the profile. Don't send any data that is still waiting.
    engine::Event<> Deleted;
    engine::Event<> ConsentChanged;

    // Raises `Left` if the account has changed.
    void SignedIn(const std::string& newAccount);
    void Delete();

    // The id for third-party SDKs: the player's account, or the device if the player is signed out.
    static std::string Id();
    // True if third-party SDKs may track the player. Always false for children, even if an old profile contains their
    // consent.
    static bool MayBeTracked();

private:
    std::string account;
};

}  // namespace brisklane
