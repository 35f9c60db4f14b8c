#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class TextBrisklane;

// Sound, music, and the ways to language, help and rating, to the maker and to the player's own data.
class SettingPopup : public BasePopup {
public:
    void OnSound();
    void OnMusic();
    void OnLanguage();
    void OnHelp();
    void OnRate();
    void OnSupport();
    void OnConsent();
    void OnPrivacyPolicy();
    void OnTermsConditions();
    void OnDeveloperMenu();

    Ref<SceneObject> soundOff, musicOff;  // marks of what is switched off
    Ref<SceneObject> developerMenu;
    Ref<TextBrisklane> consentTxt;  // on the button

    void Start() override;
    void UpdateContents() override;

private:
    void ShowSwitches();
};
BOOST_DESCRIBE_STRUCT(SettingPopup, (BasePopup),
                      (soundOff, musicOff, developerMenu, consentTxt, OnSound, OnMusic, OnLanguage, OnHelp, OnRate,
                       OnSupport, OnConsent, OnPrivacyPolicy, OnTermsConditions, OnDeveloperMenu))

}  // namespace brisklane
