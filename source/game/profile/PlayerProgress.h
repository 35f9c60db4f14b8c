#pragma once

#include <string>

#include "game/profile/DataContainer.h"
#include "game/profile/UserData.h"

namespace brisklane {

// The part of a saved game that players see when they choose between two of them. By default, that of a new player.
struct PlayerProgress {
    int Level = 1;
    int Coins = UserData::DEF_COINS;
    int Supplies = UserData::DEF_SUPPLIES;

    bool operator==(const PlayerProgress&) const = default;
    std::string ToString() const;
    // Uses the values of a new player for missing or invalid ones.
    static PlayerProgress Of(const DataContainer& profile);
};

// Returns `fallback` if the value is missing or invalid.
int NumberIn(const DataContainer& profile, const std::string& key, int fallback);

// The key of a note about a device's last upload. The note stays in the saved game when other devices play on, so it
// proves that they know what was played on this one.
std::string LastUploadKey(const std::string& deviceId);

}  // namespace brisklane
