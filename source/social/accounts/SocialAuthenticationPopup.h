#pragma once

#include "game/popups/BasePopup.h"
#include "social/accounts/ConnectAccount.h"

namespace brisklane {

// Offers the services with which the player can keep the account.
class SocialAuthenticationPopup : public BasePopup {
public:
    // The parent, if any, is brought up to date when the account is linked.
    static void Open(WeakRef<BasePopup> parent, PopupOptions options = {});

    void InitData() override;
    void Start() override;
    void OnFBLoginButton() { SignIn(Authentication_Type::FACEBOOK); }
    void OnGoogleLoginButton() { SignIn(Authentication_Type::GOOGLE); }
    void OnAppleLoginButton() { SignIn(Authentication_Type::APPLE); }

    WeakRef<SceneObject> appleSinginButton;

private:
    void SignIn(Authentication_Type network);
    WeakRef<BasePopup> parent;
};
BOOST_DESCRIBE_STRUCT(SocialAuthenticationPopup, (BasePopup),
                      (appleSinginButton, OnFBLoginButton, OnGoogleLoginButton, OnAppleLoginButton))

}  // namespace brisklane
