#pragma once

#include <functional>
#include <string>

#include "engine/core/ServiceInterface.h"

namespace brisklane {

struct DataContainer;

// Stores the player's profile on the game server. Without an implementation, the player counts as signed out.
class ProfileBackend : public engine::ServiceInterface<ProfileBackend> {
public:
    virtual bool IsAuthenticated() const { return false; }
    // True if the local profile and the server's have been compared since the game was started, and one of them was
    // chosen.
    virtual bool IsProfileLoaded() const { return false; }
    // False after a sign-in until it is decided whose progress to show. Don't give the player anything for the new
    // account then.
    virtual bool OwnsProgress() const { return true; }
    // Reads `profile` before returning, and sends it later.
    virtual void UploadProfileData(const DataContainer& /*profile*/) {}
    virtual void DeleteUser(std::function<void(bool deleted)> callback) { callback(false); }
    virtual void UpdatePlayerName(const std::string& /*name*/, const std::string& /*countryCode*/) {}
};

}  // namespace brisklane
