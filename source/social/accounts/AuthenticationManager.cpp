#include "social/accounts/AuthenticationManager.h"

namespace brisklane {

void AuthenticationManager::LogOut(Authentication_Type network) {
    if (network == Authentication_Type::FACEBOOK) facebookAuthManager.LogOut();
    if (network == Authentication_Type::GOOGLE) googleAuthManager.LogOut();
    if (network == Authentication_Type::APPLE) appleAuthManager.LogOut();
}

}  // namespace brisklane
