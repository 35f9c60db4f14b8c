#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Label;
class Toggle;
}  // namespace engine

namespace brisklane {

// What only an engineer needs of the settings. A tool of another room joins with a button in "Frame/Tools" of the
// template, whose component brings its own operation.
class DeveloperTools : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    // Whoever asks for it: there is none but in debug builds.
    void Wake() override;
    void Start() override;

    // The set of levels that tools find by GetLevelDirectory; the game plays its own.
    void UseSetA(bool isOn) { UseSet(0, isOn); }
    void UseSetB(bool isOn) { UseSet(1, isOn); }
    void sendEMailToSingleRecipient();
    void sendEMailToMultypleRecipient();

    Ref<Toggle> setA, setB;
    Ref<Label> levelDirectory;

private:
    void UseSet(int set, bool isOn);
    void ShowDirectory();
};
BOOST_DESCRIBE_STRUCT(DeveloperTools, (BasePopup),
                      (setA, setB, levelDirectory, UseSetA, UseSetB, sendEMailToSingleRecipient,
                       sendEMailToMultypleRecipient))

}  // namespace brisklane
