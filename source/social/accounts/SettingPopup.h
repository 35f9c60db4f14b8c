#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class TextBrisklane;

// Sound, music, the player's name and account, and the ways to language, help and rating, to the maker and to the
// player's own data.
class SettingPopup : public BasePopup {
public:
    void OnSound();
    void OnMusic();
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

    Ref<SceneObject> soundOff, musicOff;  // marks of what is switched off
    Ref<InputField> nameField;
    Ref<SceneObject> CloudSaveButton, LogOutButton;
    Ref<Image> logOutButtonIcon;
    Ref<Button> consentButton;
    Ref<TextBrisklane> consentTxt;  // on the button
    Ref<Label> unreadMessages;      // on the badge of the support's button
    Ref<TextBrisklane> PlayerId;
    Ref<Label> appVersion;
    Ref<SceneObject> deleteProfileBtn, developerMenu;

    void Start() override;
    // Again whenever the account or the consent has changed.
    void UpdateContents() override;

private:
    void ShowSwitches();
    void ShowUnreadMessages(int count);
};
BOOST_DESCRIBE_STRUCT(SettingPopup, (BasePopup),
                      (soundOff, musicOff, nameField, CloudSaveButton, LogOutButton, logOutButtonIcon, consentButton,
                       consentTxt, unreadMessages, PlayerId, appVersion, deleteProfileBtn, developerMenu, OnSound,
                       OnMusic, OnNameChanged, OnLanguage, OnHelp, OnRate, OnSupport, OnSupportClick, InviteFriend,
                       OnConsent, OnCloudSaveButton, OnLogOutButton, OnDeleteProfile, OnPlayerIDClick, OnPrivacyPolicy,
                       OnTermsConditions, OnCredits, OnDeveloperMenu))

}  // namespace brisklane
