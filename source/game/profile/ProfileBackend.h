#pragma once

#include <functional>
#include <string>

namespace brisklane {

struct DataContainer;

// What the player's state asks of the backend. The one that exists is asked; without one the player is signed out.
class ProfileBackend {
public:
    ProfileBackend() { registered = this; }
    virtual ~ProfileBackend() {
        if (registered == this) registered = nullptr;
    }
    ProfileBackend(const ProfileBackend&) = delete;
    ProfileBackend& operator=(const ProfileBackend&) = delete;
    static ProfileBackend* Registered() { return registered; }

    virtual bool IsAuthenticated() const = 0;
    // The local and the server's profile have been compared in this run, and one of them was kept.
    virtual bool IsProfileLoaded() const = 0;
    // Reads the container inside the call and sends it afterwards.
    virtual void UploadProfileData(const DataContainer& profile) = 0;
    virtual void DeleteUser(std::function<void(bool deleted)> callback) = 0;
    virtual void UpdatePlayerName(const std::string& name, const std::string& countryCode) = 0;

private:
    inline static ProfileBackend* registered = nullptr;
};

}  // namespace brisklane
