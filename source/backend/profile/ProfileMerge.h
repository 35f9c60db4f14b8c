#pragma once

#include <string>

#include "backend/accounts/ProgressOwner.h"
#include "game/profile/PlayerProgress.h"

namespace brisklane {

class CustomDataManager;

enum class ProfileMerge {
    KeepLocal,
    BeginWithServer,  // nothing was played on this device yet
    TakeServer,       // replaces what was played on this device
    AskPlayer,
};

// Decides which profile to keep: the one on this device, or the account's one on the server. Only asks the player if
// either choice could lose something. `owner` is the owner of the local profile. If its owner can return, it must be
// uploaded.
ProfileMerge CompareProfiles(const DataContainer& server, const DataContainer& local, const std::string& deviceId,
                             const std::string& userId, ProgressOwner owner);

// True if nothing was played or built yet.
bool IsNewGame(const DataContainer& profile);

// Notes in the profile that it was compared with the server's copy. The player isn't asked about that copy again, even
// if the next upload fails. The note is saved together with the profile.
void RememberMerged(const DataContainer& server, const DataContainer& local, const std::string& userId,
                    CustomDataManager& store);

// Call it before the profile moves to `account`, because the backend refuses its owner. If that one returns, its copy
// on the server counts as older, because this profile is based on it.
void RememberRefused(const std::string& refused, const std::string& account, CustomDataManager& store);

}  // namespace brisklane
