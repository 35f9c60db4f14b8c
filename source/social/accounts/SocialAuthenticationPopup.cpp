/*
 * Lets the player choose a network and links the account to it through `ConnectAccount`.
 * `InitData` takes the parent popup from the arguments, `Start` hides networks that can't be used
 * here, and `Update` locks the buttons while a sign-in is in progress.
 */
#include "social/accounts/SocialAuthenticationPopup.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Describe.h"
#include "foundation/network/BackendSettings.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(SocialAuthenticationPopup);

void SocialAuthenticationPopup::Open(WeakRef<BasePopup> parent, PopupOptions options) {
    PopupManager::Open(eGamePopups::SOCIAL_AUTHENTICATION_POPUP, {parent}, options);
}

void SocialAuthenticationPopup::InitData() {
    LogInfo("SocialAuthenticationPopup InitData");
    parent = Argument<WeakRef<BasePopup>>();
    if (parent) LogInfo("SocialAuthenticationPopup InitData {}", parent->Object().name);
}

void SocialAuthenticationPopup::Start() {
    if (BackendSettings::IsOnThisDevice()) message->SetStringId("strSaveProgressHereMsg");
    facebookButton->SetActive(CanSignInWith(Authentication_Type::FACEBOOK));
    appleSinginButton->SetActive(CanSignInWith(Authentication_Type::APPLE));
}

void SocialAuthenticationPopup::Update() {
    // After "Cancel", the last request still takes some seconds.
    const auto& profiles = CloudProfileDataManager::Instance();
    // Without a profile manager nothing can be in progress, so the buttons stay usable.
    networks->interactable = !(profiles && profiles->SocialAuthInProgress);
    networks->alpha = networks->interactable ? 1 : 0.5f;
}

void SocialAuthenticationPopup::SignIn(Authentication_Type network) {
    // Both references are weak, because either popup may be closed before the answer comes. After
    // a failure or a cancelled sign-in this popup stays open for another try.
    ConnectAccount(network, [self = WeakRef(this), parent = parent](bool linked) {
        if (!linked) return;
        if (self) self->ClosePopup(false);
        if (parent) parent->UpdateContents();
    });
}

}  // namespace brisklane
