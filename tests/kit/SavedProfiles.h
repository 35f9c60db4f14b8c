#pragma once

#include <vector>

#include "game/interfaces/ProfileBackend.h"
#include "game/profile/DataContainer.h"

namespace kit {

// A signed-in player's server, which records the profile whenever the game saves it. If the game is killed, it
// continues with one of these profiles.
struct SavedProfiles : brisklane::ProfileBackend {
    std::vector<brisklane::DataContainer> all;

    SavedProfiles() { Register(); }
    bool IsAuthenticated() const override { return true; }
    bool IsProfileLoaded() const override { return true; }
    void UploadProfileData(const brisklane::DataContainer& profile) override { all.push_back(profile); }
};

}  // namespace kit
