/*
 * Reduces the running app's version to one integer and compares it with two thresholds from the
 * loaded Android configuration. Falling below the first forces an update at any call, while
 * falling below the second only leads to an offer at launch. Either way, the release notes in a
 * fitting language go to the popup.
 */
#include "meta_shell/home/UpdateCheck.h"

#include <charconv>

#include "engine/device/Device.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/popups/PopupManager.h"
#include "game/texts/InLanguage.h"
#include "meta_shell/dialogs/AppUpdatePopup.h"
#include "meta_shell/dialogs/StorePage.h"

namespace brisklane {

int BuildNumber(std::string_view appVersion) {
    // Without a dash, rfind gives npos, and substr then keeps the whole text.
    if (const auto dash = appVersion.rfind('-'); dash != 0) appVersion = appVersion.substr(0, dash);
    std::string digits(appVersion);
    std::erase(digits, '.');
    int number = 0;
    // On text without leading digits, or on overflow, from_chars leaves `number` at 0, which
    // counts as a very old build.
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

void CheckForUpdate(bool isLaunch) {
    const UpdateData& update = LoadedGameConfigurations::Instance().appUpdateData->AndroidConfig;
    const int build = BuildNumber(Device::Facts().AppVersion);
    // Without a store page, players can't update, so let them play on.
    const bool isForced = build < update.ForceAppVersionCode && HasStorePage();
    // A forced update passes at any time; an optional one needs both a launch and an older build.
    if (!isForced && (!isLaunch || build >= update.AppVersionCode)) return;
    const LangStringList* notes = InLanguage(update.ReleaseNotes, &LangStringList::Language);
    // Don't offer an update if the player can't read the notes.
    if (notes && (isForced || notes->Language == LanguageManager::Instance().CurrentLanguage()))
        AppUpdatePopup::Open(notes->Text, isForced);
}

const PopupSample sample({eGamePopups::APP_UPDATE}, [](auto) {
    const UpdateData& update = LoadedGameConfigurations::Instance().appUpdateData->AndroidConfig;
    if (const auto* notes = InLanguage(update.ReleaseNotes, &LangStringList::Language))
        AppUpdatePopup::Open(notes->Text, false);
});

}  // namespace brisklane
