#pragma once

#include <string>

#include "game/profile/DataContainer.h"

namespace brisklane {

class CustomDataManager;

struct PlayerProgress {
    int Level;
    int Coins;
    int Supplies;

    bool operator==(const PlayerProgress&) const = default;
    // Uses the values of a new player for missing or invalid ones.
    static PlayerProgress Of(const DataContainer& profile);
};

enum class ProfileMerge {
    KeepLocal,
    BeginWithServer,  // nothing was played on this device yet
    TakeServer,       // replaces what was played on this device
    AskPlayer,
};

// Decides which profile to keep: the one on this device, or the account's one on the server.
ProfileMerge CompareProfiles(const DataContainer& server, const DataContainer& local, const std::string& deviceId,
                             const std::string& userId);

// Notes in the profile that it was compared with the server's copy. The player isn't asked about that copy again, even
// if the next upload fails. The note is saved together with the profile.
void RememberMerged(const DataContainer& server, const DataContainer& local, const std::string& userId,
                    CustomDataManager& store);

// Call it when the profile moves to another account because the backend refuses `account`. If that account returns, its
// copy on the server counts as older, because this profile is based on it.
void RememberRefused(const std::string& account, CustomDataManager& store);

}  // namespace brisklane
