#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <string_view>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"
#include "game/popups/PopupQueue.h"
#include "game/popups/PopupTemplates.h"

namespace brisklane {

using namespace engine;

class BasePopup;

// Marks the hub as covered while an instance exists. Create one while another home screen is shown, or while a
// dialogue, a transition or something similar covers the hub.
class AwayFromHub {
public:
    AwayFromHub() { ++count; }
    ~AwayFromHub() { --count; }
    AwayFromHub(const AwayFromHub&) = delete;
    AwayFromHub& operator=(const AwayFromHub&) = delete;

private:
    friend class PopupManager;
    static inline int count = 0;
};

// Opens, stacks and closes popups. PopupTemplates finds their templates, and PopupQueue decides which popup is next. If
// there are two managers, the newer one is used, because the scene of the older one is about to be unloaded.
//
// If a popup needs data, open it with the `Open` function of its own class:
//
//     OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
class PopupManager : public SceneInstance<PopupManager, Duplicate::DestroyOldObject> {
public:
    // Opens the popup when all others are closed, or at once if `forceOpen` is set. A request without data is ignored
    // if the same popup is already opening.
    void OpenPopup(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});
    // Like `OpenPopup`, but only logs a warning if the scene has no manager.
    static void Open(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});

    void Withdraw(eGamePopups popup);

    void PushInStack(BasePopup& popup);
    // Closes the popup, even if others are above it. Then opens the next one from the queue.
    void PopFromStack(BasePopup& popup);
    void PopAllFromStack();
    void CachePopup(eGamePopups popup, SceneObject& popupObj);
    // Destroys closed popups that were kept for reuse. They are created again when they are next opened.
    void ForgetCachedPopups();
    // `nullptr` if no popup is open. Popups that are still opening don't count.
    BasePopup* TopPopup() const;
    // Also true while a popup is closing.
    bool IsPopupOpenedOrOpening() const;
    // Also counts popups that are opening, closing or in the queue.
    std::size_t CountAll() const;

    // For things other than popups that need the screen for themselves. Calls `begin` when no popup is open or in the
    // queue, nothing covers the hub or the level, and the player isn't touching the screen. The request survives a
    // change of scenes, but not the destruction of `owner`.
    static void WhenFree(Component& owner, std::function<void()> begin);

    // For screens below the popups that handle the back key themselves. Returns true if the key was pressed in this
    // frame and no popup needs it. Keep an `AwayFromHub` while such a screen is open.
    static bool ClaimBackKey();

    // True if the player sees the hub. Popups that were requested at the hub wait until then. Anywhere else, the back
    // key doesn't ask whether to quit.
    bool IsAtHub() const { return hasHub && AwayFromHub::count == 0; }

    WeakRef<SceneObject> popupParentObj;
    // The parent of popups above a tutorial. May be missing.
    WeakRef<SceneObject> ftueParentObj;
    std::vector<PopupTemplateRow> popupList;
    // False in a level.
    bool hasHub = true;

    void Update() override;
    void Destroyed() override;

private:
    void Begin(PopupRequest request);
    Routine FetchAndBegin(PopupRequest request);
    void Make(const PopupTemplates::Maker& make, PopupRequest request);
    void OpenNow(BasePopup& popup, PopupData additionalData);
    void Complete(BasePopup& popup);
    void EndOpening(eGamePopups popup);
    void AbortOpening(eGamePopups popup, std::string_view reason);
    void Close(BasePopup& popup, std::string_view caller);
    void OpenNext();
    void CallNextWaiting();
    bool IsNeeded(eGamePopups popup) const;
    void HandleBackKey();

    std::vector<eGamePopups> opening;  // may contain a popup more than once
    std::vector<WeakRef<BasePopup>> popupStack;
    std::vector<WeakRef<BasePopup>> closingPopups;
    PopupQueue queuedPopups;
    PopupTemplates templates{popupList};
    std::map<eGamePopups, WeakRef<SceneObject>> cachedPopups;
    bool isFollowing = false;  // new requests go to the front, because they follow from a closed popup
};
BOOST_DESCRIBE_STRUCT(PopupManager, (Component), (popupParentObj, ftueParentObj, popupList, hasHub))

// Opens a popup with sample data, for the command `popup NAME` in scripts. If a popup needs data, define a sample next
// to its `Open` function. Throw an exception if the popup has nothing to show to this player at the moment:
//
//     const PopupSample sample({eGamePopups::APP_UPDATE}, [](auto) { AppUpdatePopup::Open("Fewer crashes", false); });
struct PopupSample {
    using Opening = void (*)(eGamePopups popup);
    PopupSample(std::initializer_list<eGamePopups> popups, Opening open);
    static std::map<eGamePopups, Opening>& All();
};

}  // namespace brisklane
