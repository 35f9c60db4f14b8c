/*
 * Fills the popup according to the linked networks and carries out the player's choice.
 * `OnOtherNetwork` links the second network instead of signing out, while `YesDelegate` opens a
 * second question that leads to a new game or to unlinking. Both close this popup first, so their
 * callbacks carry a copy of the weak `parent` and don't touch the popup itself.
 */
#include "social/accounts/LogoutConfirmation.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/interfaces/Consent.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextBrisklane.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/ConnectAccount.h"
#include "social/accounts/DeleteProfile.h"

namespace brisklane {

DESCRIBE_COMPONENT(LogoutConfirmation);

namespace {

Authentication_Type OtherNetwork() {
    return Account().HasProvider("facebook") ? Authentication_Type::GOOGLE : Authentication_Type::FACEBOOK;
}

}  // namespace

void LogoutConfirmation::Open(WeakRef<BasePopup> parent, PopupOptions options) {
    PopupManager::Open(eGamePopups::LOGOUT_CONFIRMATION, {parent}, options);
}

void LogoutConfirmation::InitData() {
    parent = Argument<WeakRef<BasePopup>>();
    const bool withFacebook = Account().HasProvider("facebook");
    logoutConfirmDescriptionText->SetStringId(withFacebook ? "strLogoutConfirmDesc" : "strGoogleLogoutConfirmDesc");
    // The inequality holds if exactly one of the two networks is linked. With both, true != true
    // hides the button, and so does false != false with neither.
    otherNetworkButton->SetActive(withFacebook != Account().HasProvider("google") && CanSignInWith(OtherNetwork()) &&
                                  !Consent::Get().IsCoppaUser());
    otherNetworkIcon->sprite = Sprite(withFacebook ? "accounts/google" : "accounts/facebook");
    otherNetworkText->SetStringId(withFacebook ? "strAddGoogle" : "strAddFacebook");
}

void LogoutConfirmation::OnOtherNetwork() {
    ClosePopup(false);
    ConnectAccount(OtherNetwork(), [parent = parent](bool linked) {
        if (linked && parent) parent->UpdateContents();
    });
}

void LogoutConfirmation::YesDelegate() {
    ClosePopup(false);
    // Read before `DisconnectAccount`, because the callback runs when the links may already be
    // gone.
    const bool isGoogle = Account().HasProvider("google");
    LogInfo("googleAuthManager {}", ToText(isGoogle));
    // Only prepared here. It runs if the player answers that the same person continues; a new game
    // never calls it.
    const auto disconnect = [parent = parent, isGoogle] {
        DisconnectAccount([parent, isGoogle] {
            if (isGoogle) LogInfo("GoogleLogout callback");
            if (parent) parent->UpdateContents();
        });
    };
    const auto text = [](const char* id) { return LanguageManager::Instance().GetTextFromID(id); };
    ConfirmationPopup::Open(
        {text("strWhoPlaysNext"), text("strWhoPlaysNextMsg"), text("strNewGame"), text("strContinue")},
        [disconnect](bool isNewGame) { isNewGame ? BeginNewGame() : disconnect(); }, {.forceOpen = true});
}

}  // namespace brisklane
