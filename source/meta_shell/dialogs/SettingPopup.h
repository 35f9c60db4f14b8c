#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Sound, music, and the ways to language, help and rating.
class SettingPopup : public BasePopup {
public:
    void OnSound();
    void OnMusic();
    void OnLanguage();
    void OnHelp();
    void OnRate();
    void OnDeveloperMenu();

    Ref<SceneObject> soundOff, musicOff;  // marks of what is switched off
    Ref<SceneObject> developerMenu;

    void Start() override;

private:
    void ShowSwitches();
};
BOOST_DESCRIBE_STRUCT(SettingPopup, (BasePopup),
                      (soundOff, musicOff, developerMenu, OnSound, OnMusic, OnLanguage, OnHelp, OnRate,
                       OnDeveloperMenu))

}  // namespace brisklane
