#include "social/accounts/AuthenticationManager.h"

namespace brisklane {

// Apple offers no way.
void AuthenticationManager::LogOut(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) facebookAuthManager.LogOut();
    if (network == Authentication_Type::GOOGLE) googleAuthManager.LogOut();
}

}  // namespace brisklane
