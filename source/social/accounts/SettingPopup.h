/*
 * Declares the settings popup as a set of button handlers and weak references to the objects they
 * work on. The description at the end makes both available by name through reflection. `Start`
 * fills the popup once, and `UpdateContents` can be called again at any later time to follow the
 * account and the consent.
 */
#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class SettingPopup : public BasePopup {
public:
    void OnNameChanged(std::string name);
    void OnLanguage();
    void OnHelp();
    void OnRate();
    void OnSupport();
    void OnSupportClick();
    void InviteFriend();
    void OnConsent();
    void OnCloudSaveButton();
    void OnLogOutButton();
    void OnDeleteProfile();
    void OnPlayerIDClick();
    void OnPrivacyPolicy();
    void OnTermsConditions();
    void OnCredits();
    void OnDeveloperMenu();

    WeakRef<SceneObject> frame, rows;
    WeakRef<InputField> nameField;
    // Never shown together: the first needs an account without links, the second a linked one.
    WeakRef<SceneObject> CloudSaveButton, LogOutButton;
    WeakRef<Image> logOutButtonIcon;
    WeakRef<Button> consentButton;
    WeakRef<TextBrisklane> consentTxt;
    WeakRef<Label> unreadMessages;
    WeakRef<TextBrisklane> PlayerId;
    WeakRef<Label> appVersion;
    WeakRef<SceneObject> deleteProfileBtn, developerMenu;
    // `Start` shows each of these only if the store page, support desk, mail address or invitation
    // behind it is available.
    WeakRef<SceneObject> rateButton, supportButton, mailButton, inviteButton;

    void Start() override;
    // Call this when the account or the consent has changed.
    void UpdateContents() override;

private:
    void ShowUnreadMessages(int count);
    // Hides rows without buttons, and makes the frame as high as the others need.
    void FitFrame();
};
// A new handler or reference has to be added here as well, or reflection won't find it.
BOOST_DESCRIBE_STRUCT(SettingPopup, (BasePopup),
                      (frame, rows, nameField, CloudSaveButton, LogOutButton, logOutButtonIcon, consentButton,
                       consentTxt, unreadMessages, PlayerId, appVersion, deleteProfileBtn, developerMenu, rateButton,
                       supportButton, mailButton, inviteButton, OnNameChanged, OnLanguage, OnHelp, OnRate, OnSupport,
                       OnSupportClick, InviteFriend, OnConsent, OnCloudSaveButton, OnLogOutButton, OnDeleteProfile,
                       OnPlayerIDClick, OnPrivacyPolicy, OnTermsConditions, OnCredits, OnDeveloperMenu))

}  // namespace brisklane
