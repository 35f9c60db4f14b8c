#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdio>

#include "app/RemoteHand.h"
#include "app/SamplePopups.h"
#include "engine/core/Exception.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

namespace {

// Opening and closing take less, also when others have to leave first.
constexpr double longestOpening = 10;

void ListPopups() {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eGamePopups>>([](auto popup) {
        if (popup.value != eGamePopups::NONE) std::printf("%s\n", popup.name);
    });
}

eGamePopups ReadPopup(const std::string& name) {
    eGamePopups popup = eGamePopups::NONE;
    if (!name.empty() && !boost::describe::enum_from_string(name.c_str(), popup))
        throw FormatException("there is no such popup; \"popups\" lists them");
    return popup;
}

}  // namespace

void RemoteHand::AddPopups() {
    commands["popups"] = {"", [](const std::string&) { ListPopups(); }};
    commands["popup"] = {"[NAME]", [this](const std::string& name) {
                             const eGamePopups popup = ReadPopup(name);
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
