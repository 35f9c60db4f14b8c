/*
 * Ties the sign-ins with Facebook, Google and Apple to the player's state. The constructor
 * subscribes to the session and to `CurrentPlayer`, so leaving, a change of consent and deletion
 * reach the networks without a direct call.
 */
#include "social/accounts/AuthenticationManager.h"

#include "backend/session/QuvoBackendService.h"
#include "game/profile/CurrentPlayer.h"

namespace brisklane {

AuthenticationManager::AuthenticationManager() {
    Register();
    Session().Retry.Add(RepairAccountAtHub);
    CurrentPlayer& currentPlayer = CurrentPlayer::Instance();
    // The handlers hold `this`, which relies on the singleton outliving their use.
    currentPlayer.Left.Add([this] { facebookAuthManager.ReportPlayer(); });
    currentPlayer.ConsentChanged.Add([this] { facebookAuthManager.ReportPlayer(); });
    currentPlayer.Deleted.Add([this] { LogOutFromAll(); });
}

void AuthenticationManager::LogOutFromAll(std::optional<Authentication_Type> except) {
    for (const auto network : {Authentication_Type::FACEBOOK, Authentication_Type::GOOGLE, Authentication_Type::APPLE})
        if (network != except) LogOut(network);
}

void AuthenticationManager::LogOut(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) facebookAuthManager.LogOut();
    if (network == Authentication_Type::GOOGLE) googleAuthManager.LogOut();
    if (network == Authentication_Type::APPLE) appleAuthManager.LogOut();
}

}  // namespace brisklane
