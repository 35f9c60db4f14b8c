/*
 * Prepares texts, configuration, player data and the popup layer, and lets tests reach the topmost
 * popup.
 */
#pragma once

#include "engine/device/Input.h"
#include "game/config/ConfigManager.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "tests/kit/UiTest.h"

namespace brisklane {

// A new player on an empty screen, on which popups can open.
class HomePopupsTest : public kit::UiTest {
protected:
    HomePopupsTest() {
        LanguageManager::Instance().LoadBuiltInTexts();
        ConfigManager::Instance().InitConfigManager();
        SceneObject::Create("Profile").Add<CustomDataManager>();
        LocalDataManager::Instance().Init();
        CreateFromTemplate("common/popup_layer");
        RunFrame();
    }

    // An empty stack gives NONE, so tests can compare without a null check.
    static eGamePopups Top() {
        const BasePopup* top = PopupManager::Instance()->TopPopup();
        return top ? top->popup : eGamePopups::NONE;
    }
    // Paths start at the topmost popup, so the same path can find another object after one opens
    // or closes. Throws if none is open.
    static SceneObject& Part(std::string_view path) {
        const BasePopup* top = PopupManager::Instance()->TopPopup();
        if (!top) throw Exception("No popup is open");
        return top->Object().Need(path);
    }
    void Press(std::string_view path) {
        Tap(Part(path));
        Run(1);
    }

    // A reference, so tests see what dialogs change.
    UserData& player = Player();
};

}  // namespace brisklane
