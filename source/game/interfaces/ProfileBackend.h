#pragma once

#include <string>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

struct DataContainer;

// Stores the player's profile on the game server. Without an implementation, the player counts as signed out.
class ProfileBackend : public engine::ServiceInterface<ProfileBackend> {
public:
    virtual bool IsAuthenticated() const { return false; }
    // True if the local profile and the server's have been compared since the game was started, and one of them was
    // chosen.
    virtual bool IsProfileLoaded() const { return false; }
    // Uploads the current profile. Returns true if the server has it. Only then, say that the progress is saved.
    virtual engine::Task<bool> SaveOnline() { co_return false; }
    // Reads `profile` before returning, and sends it later.
    virtual void UploadProfileData(const DataContainer& /*profile*/) {}
    virtual engine::Task<bool> DeleteUser() { co_return false; }
    virtual void UpdatePlayerName(const std::string& /*name*/, const std::string& /*countryCode*/) {}
};

}  // namespace brisklane
