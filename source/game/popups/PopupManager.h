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

// While one lives, the player is on another of the home screens, or something else covers the hub: a talk, the curtain.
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

// Opens, stacks and closes the popups. The newest manager counts: the scene of the older one is about to go.
// PopupTemplates tells of what they are made, and PopupQueue who is next.
//
// Popups with data are opened by the Open of their own class:
//
//     OneActionButtonPopup::Open({"strFailed", "strIapFailed", "strOkay"});
class PopupManager : public SceneInstance<PopupManager, Duplicate::Replaces> {
public:
    // Waits for its turn until every other popup has left, unless it is forced on top. Without data it is dropped while
    // one of its kind is opening, which says the same.
    void OpenPopup(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});
    // The same where there may be no manager.
    static void Open(eGamePopups popup, PopupData additionalData = {}, PopupOptions options = {});

    // Drops every request for this popup that still waits for its turn.
    void Withdraw(eGamePopups popup);

    void PushInStack(BasePopup& popup);
    // Closes this popup, wherever it stands; then the next in the queue opens.
    void PopFromStack(BasePopup& popup);
    void PopAllFromStack();
    void CachePopup(eGamePopups popup, SceneObject& popupObj);
    // They are made anew when they are next opened.
    void ForgetCachedPopups();
    // None when nothing is open. One that is still opening is not on the stack yet.
    BasePopup* TopPopup() const;
    // Also while one is closing: whatever comes next comes after it.
    bool IsPopupOpenedOrOpening() const;
    // On the screen or waiting for their turn.
    std::size_t CountAll() const;

    // For what is no popup and needs the screen for itself: `begin` is called once no popup is open or waits for its
    // turn, nothing covers the hub, or the level, and no finger presses it. Ends with its owner, not with the scene.
    static void WhenFree(Component& owner, std::function<void()> begin);

    // For what lies below the popups and answers the back key itself: whether it was pressed for it in this frame. Keep
    // an AwayFromHub meanwhile.
    static bool ClaimBackBelow();

    // Whether the player looks at the hub. What was asked for there waits until then, and elsewhere the back key
    // doesn't ask to quit.
    bool IsAtHub() const { return hasHub && AwayFromHub::count == 0; }

    WeakRef<SceneObject> popupParentObj;
    // For popups above a tutorial; may be missing.
    WeakRef<SceneObject> ftueParentObj;
    std::vector<PopupTemplateRow> popupList;
    // Off in a level.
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
    void GiveUp(eGamePopups popup, std::string_view reason);
    void Close(BasePopup& popup, std::string_view caller);
    void OpenNext();
    void LetOneBegin();
    bool IsNeeded(eGamePopups popup) const;
    void AnswerBackKey();

    std::vector<eGamePopups> opening;  // one for each that is on its way
    std::vector<WeakRef<BasePopup>> popupStack;
    std::vector<WeakRef<BasePopup>> leaving;
    PopupQueue queuedPopups;
    PopupTemplates templates{popupList};
    std::map<eGamePopups, WeakRef<SceneObject>> cachedPopups;
    bool isFollowing = false;  // what is asked for now follows from a popup that has just left
};
BOOST_DESCRIBE_STRUCT(PopupManager, (Component), (popupParentObj, ftueParentObj, popupList, hasHub))

// How popups are opened for somebody who only wants to see them, as `popup NAME` does in a script. One that needs data
// has this beside its Open; it throws when this player, here and now, has nothing that the popup could show:
//
//     const PopupSample sample({eGamePopups::APP_UPDATE}, [](auto) { AppUpdatePopup::Open("Less crashes", false); });
struct PopupSample {
    using Opening = void (*)(eGamePopups popup);
    PopupSample(std::initializer_list<eGamePopups> popups, Opening open) {
        for (const eGamePopups popup : popups) all[popup] = open;
    }
    static inline std::map<eGamePopups, Opening> all;
};

}  // namespace brisklane
