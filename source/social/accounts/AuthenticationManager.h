#pragma once

#include "backend/accounts/RememberedLinks.h"
#include "engine/core/Singleton.h"
#include "game/interfaces/HomeScreens.h"
#include "social/accounts/AppleAuthManager.h"
#include "social/accounts/ConnectAccount.h"
#include "social/accounts/FacebookAuthManager.h"
#include "social/accounts/GoogleAuthManager.h"

namespace brisklane {

// The player's sign-ins with other services. Use `ConnectAccount` to link them with the account. Main thread.
class AuthenticationManager : public Singleton<AuthenticationManager>, public SignIns {
public:
    AuthenticationManager();

    // Call this at each start of the game.
    void Start(bool consent) { facebookAuthManager.Initialize(consent); }

    bool IsSignedInWithFacebook() override { return facebookAuthManager.IsConnected(); }
    bool IsSignedInWithGoogle() override { return googleAuthManager.IsUserLoggegIn(); }
    bool IsLinkedWithFacebook() override { return RememberedLinks::Has(AuthProvider::Facebook); }
    bool IsLinkedWithGoogle() override { return RememberedLinks::Has(AuthProvider::GoogleSignIn); }
    void LinkAgain() override { RepairAccount(); }

    // Signs out on this device only; the account stays linked.
    void LogOut(Authentication_Type network);
    void LogOutFromAll(std::optional<Authentication_Type> except = {});

    GoogleAuthManager googleAuthManager;
    FacebookAuthManager facebookAuthManager;
    AppleAuthManager appleAuthManager;
};

inline AuthenticationManager& SignInProviders() { return AuthenticationManager::Instance(); }

}  // namespace brisklane
