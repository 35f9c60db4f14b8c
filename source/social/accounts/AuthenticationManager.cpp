#include "social/accounts/AuthenticationManager.h"

#include "game/utilities/Utility.h"

namespace brisklane {

void AuthenticationManager::LinkAgain() {
    if (linkedAgain || !Utility::CheckInternet()) return;
    linkedAgain = true;
    ConnectAccountAgain();
}

// Apple offers no way.
void AuthenticationManager::LogOut(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) facebookAuthManager.LogOut();
    if (network == Authentication_Type::GOOGLE) googleAuthManager.LogOut();
}

}  // namespace brisklane
