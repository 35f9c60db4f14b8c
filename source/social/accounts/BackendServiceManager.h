#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"

namespace brisklane {

// What the screens for playing together ask of the player's account and of the phone. Main thread.
class BackendServiceManager : public engine::Singleton<BackendServiceManager> {
public:
    bool IsInternetReachable() const;
    bool IsAuthenticated() const;
    // A guest, with no account of another service.
    bool IsAnonymous() const;
    bool IsProfileLoaded() const;
    const std::string& UserId() const;
    // Whether the account is linked with "facebook", "apple" or "google".
    bool HasProvider(std::string_view provider) const;

    // The experiment that the player takes part in, and the variant of it that the loaded game data belongs to.
    std::string LoadedExperimentName() const;
    std::string LoadedVariantName() const;

    // "Germany" for "DE", in the language of the game; "Country" for an unknown code.
    std::string GetCountryName(std::string_view code) const;

    // Makes a new guest, where nobody is signed in; the callback hears "" or why it failed.
    void DeviceAuthetication(std::function<void(const std::string&)> callback);
    // `deleted` hears what became of it.
    void DeleteProfile(std::function<void(bool)> deleted);
};

}  // namespace brisklane
