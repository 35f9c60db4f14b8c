/*
 * Switches sound and music, shows the state of consent and leads to other dialogs and pages. The
 * two switches change a volume and then call ShowSwitches, which reads the volumes back, so the
 * marks follow the real state. UpdateContents does the same for consent, at the start and after a
 * change.
 */
#include "meta_shell/dialogs/SettingPopup.h"

#include "engine/scene/Describe.h"
#include "foundation/build/DebugBuild.h"
#include "game/neighbours/Consent.h"
#include "game/neighbours/PlayerSupport.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/developer/CheatPopup.h"
#include "meta_shell/dialogs/LegalPages.h"
#include "meta_shell/dialogs/RateAppPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(SettingPopup);

void SettingPopup::Start() {
    ShowSwitches();
    UpdateContents();
    developerMenu->SetActive(IsDebugBuild());
}

// Children have no choice about adverts: none looks at what they do.
void SettingPopup::UpdateContents() {
    const bool consented = LocalDataManager::Instance().UserData.GDPRConsent();
    // The text sits on the button, so its parent is switched, which hides the button along with
    // the text.
    consentTxt->Object().Parent()->SetActive(!Consent::Get().IsCoppaUser());
    // The label names what a press offers, not the present state: a player who has consented reads
    // the text for withdrawing.
    consentTxt->SetStringId(consented ? "strWithdrawConsent" : "strImproveAdsExperiance");
}

void SettingPopup::ShowSwitches() {
    soundOff->SetActive(SoundBase::Volume() <= 0);
    // Without a music object, music counts as off.
    musicOff->SetActive(!MusicBase::Instance() || MusicBase::Instance()->MusicVolume() <= 0);
}

void SettingPopup::OnSound() {
    // The earlier volume isn't remembered: 0.4 goes to 0, and the next press brings 1.
    SoundBase::SetVolume(SoundBase::Volume() > 0 ? 0 : 1);
    ShowSwitches();
}

void SettingPopup::OnMusic() {
    // Without a music object the press changes nothing. Otherwise music comes back at its own
    // maximum, which needn't be 1.
    if (MusicBase* music = MusicBase::Instance().Get())
        music->SetMusicVolume(music->MusicVolume() > 0 ? 0 : music->MaxVolume());
    ShowSwitches();
}

void SettingPopup::OnLanguage() { PopupManager::Open(eGamePopups::LANG_POPUP, {}, {.forceOpen = true}); }
void SettingPopup::OnHelp() { PopupManager::Open(eGamePopups::HELP_POPUP, {}, {.forceOpen = true}); }
void SettingPopup::OnRate() { RateAppPopup::Open({.forceOpen = true}); }
void SettingPopup::OnSupport() { PlayerSupport::Get().ShowHelp(); }
void SettingPopup::OnConsent() {
    // The player may have closed this popup before the change is finished. The Ref lets the
    // callback notice that, where a bare `this` would point to a destroyed object.
    Consent::Get().Change([self = Ref(this)] {
        if (self) self->UpdateContents();
    });
}
void SettingPopup::OnPrivacyPolicy() { OpenPrivacyPolicy(); }
void SettingPopup::OnTermsConditions() { OpenTermsOfService(); }
void SettingPopup::OnDeveloperMenu() { CheatPopup::Open({.forceOpen = true}); }

}  // namespace brisklane
