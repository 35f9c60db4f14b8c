#include "social/accounts/AuthenticationManager.h"

#include "game/GameReports.h"

namespace brisklane {

AuthenticationManager::AuthenticationManager() {
    Register();
    GameReports::SocialAppEvent.Add([](const std::string& name) { FacebookSdk::Instance().LogAppEvent(name); });
}

// Apple offers no way.
void AuthenticationManager::LogOut(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) facebookAuthManager.LogOut();
    if (network == Authentication_Type::GOOGLE) googleAuthManager.LogOut();
}

}  // namespace brisklane
