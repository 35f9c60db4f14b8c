#pragma once

#include <string>

#include "game/profile/DataContainer.h"

namespace brisklane {

class CustomDataManager;

// What two profiles are compared by, and what the player sees of them.
struct PlayerProgress {
    int Level;
    int Coins;
    int Supplies;

    bool operator==(const PlayerProgress&) const = default;
    // What is missing or makes no sense counts as with a new player.
    static PlayerProgress Of(const DataContainer& profile);
};

enum class ProfileMerge {
    KeepLocal,
    BeginWithServer,  // nothing was played here yet
    TakeServer,       // in place of what was played here
    AskPlayer,
};

// Which profile counts: the one on this device, or the one that the server keeps for this account.
ProfileMerge CompareProfiles(const DataContainer& server, const DataContainer& local, const std::string& deviceId,
                             const std::string& userId);

// Has the profile remember that this account's copy at the server was compared with the local one: it won't be asked
// about again, even if the next upload fails, and that one is newer than both. Saved with the profile, so that neither
// is ever without the other.
void RememberMerged(const DataContainer& server, const DataContainer& local, const std::string& userId,
                    CustomDataManager& store);

// The profile goes on with another account, because the backend refuses `account`. If that comes back, its copy at the
// server is no news: this profile has begun with it.
void RememberRefused(const std::string& account, CustomDataManager& store);

}  // namespace brisklane
