/*
 * Adds two commands to the console: one prints the popup names, the other brings the screen into a
 * known state, with the wanted popup on top or with none at all. The second works in a fixed
 * order: it reads the name, waits for the splash screen to end, finds the popup manager, closes
 * what is open, then opens the sample and waits until it is on top. A step that can't be done ends
 * the command with an exception.
 */
#include <algorithm>
#include <cstdio>

#include "app/CommandConsole.h"
#include "board/LevelManager.h"
#include "engine/core/Exception.h"
#include "engine/scene/Scenes.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

// Compares whole names: "SHOP_INGAME" needs a level, but "SHOP" doesn't.
bool NeedsLevel(std::string_view popup) {
    constexpr std::string_view ofLevels[] = {
        "LEVEL_RETRY",       "LEVEL_RETRY_HARD", "LEVEL_RETRY_VERYHARD",       "LEVEL_RETRY_LEAGUE",
        "MULTIPLE_AD_VIEW",  "PREFAILED_INGAME", "PREFAILED_INGAME_POWERRUSH", "PREFAILED_INGAME_QUEST",
        "POWERRUSH_WARNING", "SHOP_INGAME"};
    return std::ranges::count(ofLevels, popup) > 0;
}

namespace {

// Opening or closing a popup takes less than this many seconds, even if others must close first.
constexpr double popupTimeout = 10;

void ListPopups() {
    for (const std::string& name : PopupNames()) std::printf("%s\n", name.c_str());
}

void OpenSample(eGamePopups popup) {
    if (NeedsLevel(NameOf(popup)) && !LevelManager::Instance()) throw Exception("this popup only works in a level");
    // A registered sample opens the popup itself. A popup without one is opened directly, with no
    // contents from here.
    const auto sample = PopupSample::All().find(popup);
    if (sample != PopupSample::All().end()) return sample->second(popup);
    PopupManager::Open(popup);
}

}  // namespace

void CommandConsole::AddPopupCommands() {
    commands["popups"] = {"", "lists the names of all popups", [](const std::string&) { ListPopups(); }};
    commands["popup"] = {"[NAME]", "opens a popup with sample contents; without a name, closes all popups",
                         [this](const std::string& name) {
                             const eGamePopups popup = name.empty() ? eGamePopups::NONE : ReadPopupName(name);
                             // Wait for the end of the splash screen, because its questions must be answered first.
                             StepUntil([] { return !Scenes::IsLoaded("splash"); }, popupTimeout,
                                       "the end of the splash screen");
                             // Look this up after the splash screen, not before, because it
                             // depends on the scene whether there is a manager.
                             const WeakRef<PopupManager> manager = PopupManager::Instance().Get();
                             if (!manager) throw Exception("this scene can't show popups");
                             // Pops again at each check, so that popups which appear while others
                             // close go too.
                             const auto isEmpty = [&manager] {
                                 manager->PopAllFromStack();
                                 return manager->CountAll() == 0;
                             };
                             StepUntil(isEmpty, popupTimeout, "a screen without popups");
                             if (popup == eGamePopups::NONE) return;
                             OpenSample(popup);
                             // Looks at the top popup alone, so a popup that is covered by another
                             // one doesn't count as open yet.
                             const auto isOpen = [&manager, popup] {
                                 const BasePopup* top = manager->TopPopup();
                                 return top && top->popup == popup;
                             };
                             StepUntil(isOpen, popupTimeout, name);
                         }};
}

}  // namespace brisklane
