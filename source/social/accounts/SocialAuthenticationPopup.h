/*
 * Declares the popup for choosing a network. The three button handlers differ only in the network
 * they pass to `SignIn`, which does the work and tells the parent afterwards.
 */
#pragma once

#include "game/popups/BasePopup.h"
#include "social/accounts/ConnectAccount.h"

namespace brisklane {

class SocialAuthenticationPopup : public BasePopup {
public:
    // Updates the parent popup, if there is one, when the account has been linked.
    static void Open(WeakRef<BasePopup> parent, PopupOptions options = {});

    void InitData() override;
    void Start() override;
    void Update() override;
    void OnFBLoginButton() { SignIn(Authentication_Type::FACEBOOK); }
    void OnGoogleLoginButton() { SignIn(Authentication_Type::GOOGLE); }
    void OnAppleLoginButton() { SignIn(Authentication_Type::APPLE); }

    WeakRef<TextBrisklane> message;
    WeakRef<CanvasGroup> networks;
    // `Start` switches these two by `CanSignInWith`. The Google button has no reference here and
    // is not switched.
    WeakRef<SceneObject> facebookButton, appleSinginButton;

private:
    void SignIn(Authentication_Type network);
    WeakRef<BasePopup> parent;
};
BOOST_DESCRIBE_STRUCT(SocialAuthenticationPopup, (BasePopup),
                      (message, networks, facebookButton, appleSinginButton, OnFBLoginButton, OnGoogleLoginButton,
                       OnAppleLoginButton))

}  // namespace brisklane
