#pragma once

#include <boost/describe/class.hpp>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/Bundles.h"
#include "engine/data/RemoteContent.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneSingleton.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

using namespace engine;

class BasePopup;

struct PopupTemplateRow {
    eGamePopups Popup = eGamePopups::NONE;
    Template Prefab;
    std::string assetName;  // inside a bundle
};
BOOST_DESCRIBE_STRUCT(PopupTemplateRow, (), (Popup, Prefab, assetName))

// Opens, queues, stacks and closes the popups, one opening at a time. The newest manager counts: the scene of the older
// one is about to go. A popup's template is templates/popups/NAME.xml,
// NAME being its name in eGamePopups, unless the scene lists another; what the game doesn't ship with comes by that
// name from the remote content.
//
// Popups with data are opened by the Open of their own class:
//
//     OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
class PopupManager : public SceneInstance<PopupManager, Second::Replaces> {
public:
    // Waits for its turn while another popup is shown, unless it is forced on top.
    void OpenPopup(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});
    // The same where there may be no manager.
    static void Open(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});

    // None of these waits for its turn any longer.
    void Withdraw(eGamePopups popup);
    // What was asked for at the hub waits there while the player is on another of the home screens.
    void SetAtHub(bool isAtHub);

    void PushInStack(BasePopup& popup);
    // Closes this popup, wherever it stands; then the next in the queue opens.
    void PopFromStack(BasePopup& popup);
    void PopAllFromStack();
    void CachePopup(eGamePopups popup, SceneObject& popupObj);
    // They are made anew when they are next opened.
    void ForgetCachedPopups();
    // None when nothing is open. One that is still opening is not on the stack yet.
    BasePopup* TopPopup() const;
    bool IsPopupOpenedOrOpening() const;
    // Shown, opening or waiting for their turn.
    std::size_t CountAll() const;

    // For what lies below the popups and answers the back key itself: whether it was pressed for it in this frame. Set
    // asksToQuit off meanwhile.
    static bool ClaimBackBelow();

    Ref<SceneObject> popupParentObj;
    // For popups above a tutorial; may be missing.
    Ref<SceneObject> ftueParentObj;
    std::vector<PopupTemplateRow> popupList;
    // Whether the back key asks to quit when no popup is open. In a level it is the pause menu's, on the home screens
    // it leads back to the hub first.
    bool asksToQuit = true;

    void Update() override;
    void Destroyed() override;

private:
    struct PopupQueueData {
        eGamePopups Popup;
        PopupData AdditionalData;
        bool OnTopFtue;
        Ref<engine::Bundle> Bundle;
        bool FromHub;
    };
    // Makes the popup below the given parent; throws or answers none when it can't be made.
    using Maker = std::function<Ref<SceneObject>(SceneObject& parent)>;

    void InstantiatePrefab(eGamePopups popup, const Maker& make, PopupData additionalData, bool onTopFtue);
    Maker FindTemplate(eGamePopups popup) const;
    Maker FindInBundle(eGamePopups popup, Ref<Bundle> bundle) const;
    Routine LoadPrefabCor(eGamePopups popup);
    Routine LoadAndInstantiatePrefabCor(eGamePopups popup, PopupData additionalData, bool onTopFtue);
    void OpenNow(BasePopup& popup, PopupData additionalData);
    void Complete(BasePopup& popup);
    void GiveUp(eGamePopups popup, std::string_view reason);
    void Close(BasePopup& popup, std::string_view caller);
    void OpenNext();
    void Release(eGamePopups popup, std::string_view caller);

    std::vector<Ref<BasePopup>> popupStack;
    std::deque<PopupQueueData> queuedPopups;
    std::map<eGamePopups, Ref<SceneObject>> cachedPopups;
    std::map<eGamePopups, ContentHandle<std::string>> opHandles;
    eGamePopups popupOpenInProgress = eGamePopups::NONE;
    bool atHub = true;
};
BOOST_DESCRIBE_STRUCT(PopupManager, (Component), (popupParentObj, ftueParentObj, popupList, asksToQuit))

}  // namespace brisklane
