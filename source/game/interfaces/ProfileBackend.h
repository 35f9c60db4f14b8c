#pragma once

#include <functional>
#include <string>

#include "engine/core/ServiceInterface.h"

namespace brisklane {

struct DataContainer;

// What the player's state asks of the backend. Without one the player is signed out.
class ProfileBackend : public engine::ServiceInterface<ProfileBackend> {
public:
    virtual bool IsAuthenticated() const { return false; }
    // The local and the server's profile have been compared in this run, and one of them was kept.
    virtual bool IsProfileLoaded() const { return false; }
    // Reads the container inside the call and sends it afterwards.
    virtual void UploadProfileData(const DataContainer& /*profile*/) {}
    virtual void DeleteUser(std::function<void(bool deleted)> callback) { callback(false); }
    virtual void UpdatePlayerName(const std::string& /*name*/, const std::string& /*countryCode*/) {}
};

}  // namespace brisklane
