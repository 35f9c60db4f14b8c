#include "meta_shell/dialogs/SettingPopup.h"

#include "engine/scene/Describe.h"
#include "foundation/build/DebugBuild.h"
#include "game/popups/PopupManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/developer/CheatPopup.h"
#include "meta_shell/dialogs/RateAppPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(SettingPopup);

void SettingPopup::Start() {
    ShowSwitches();
    developerMenu->SetActive(IsDebugBuild());
}

void SettingPopup::ShowSwitches() {
    soundOff->SetActive(SoundBase::Volume() <= 0);
    musicOff->SetActive(!MusicBase::Instance() || MusicBase::Instance()->MusicVolume() <= 0);
}

void SettingPopup::OnSound() {
    SoundBase::SetVolume(SoundBase::Volume() > 0 ? 0 : 1);
    ShowSwitches();
}

void SettingPopup::OnMusic() {
    if (MusicBase* music = MusicBase::Instance().Get())
        music->SetMusicVolume(music->MusicVolume() > 0 ? 0 : music->MaxVolume());
    ShowSwitches();
}

void SettingPopup::OnLanguage() { PopupManager::Open(eGamePopups::LANG_POPUP, {}, {.forceOpen = true}); }
void SettingPopup::OnHelp() { PopupManager::Open(eGamePopups::HELP_POPUP, {}, {.forceOpen = true}); }
void SettingPopup::OnRate() { RateAppPopup::Open({.forceOpen = true}); }
void SettingPopup::OnDeveloperMenu() { CheatPopup::Open({.forceOpen = true}); }

}  // namespace brisklane
