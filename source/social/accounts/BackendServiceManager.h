#pragma once

#include <string>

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
};

}  // namespace brisklane
