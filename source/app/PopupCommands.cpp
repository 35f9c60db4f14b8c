#include <cstdio>

#include "app/RemoteHand.h"
#include "app/SamplePopups.h"
#include "engine/core/Exception.h"
#include "engine/scene/Scenes.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

namespace {

// Opening and closing take less, also when others have to leave first.
constexpr double longestOpening = 10;

void ListPopups() {
    for (const std::string& name : PopupNames()) std::printf("%s\n", name.c_str());
}

}  // namespace

void RemoteHand::AddPopups() {
    commands["popups"] = {"", "the names of all popups", [](const std::string&) { ListPopups(); }};
    commands["popup"] = {"[NAME]", "opens a popup with what it could have to show; without a name, closes all",
                         [this](const std::string& name) {
                             const eGamePopups popup = name.empty() ? eGamePopups::NONE : ReadPopupName(name);
                             // What the start asks must be answered first.
                             StepUntil([] { return !Scenes::IsLoaded("splash"); }, longestOpening,
                                       "the end of the start");
                             const Ref<PopupManager> manager = PopupManager::Instance().Get();
                             if (!manager) throw Exception("this scene has no popups");
                             const auto isEmpty = [&manager] {
                                 manager->PopAllFromStack();
                                 return manager->CountAll() == 0;
                             };
                             StepUntil(isEmpty, longestOpening, "a screen without popups");
                             if (popup == eGamePopups::NONE) return;
                             OpenSample(popup);
                             const auto isOpen = [&manager, popup] {
                                 const BasePopup* top = manager->TopPopup();
                                 return top && top->popup == popup;
                             };
                             StepUntil(isOpen, longestOpening, name);
                         }};
}

}  // namespace brisklane
