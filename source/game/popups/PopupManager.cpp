/*
 * Decides when a popup may open and follows it until it's gone. A request waits in queuedPopups or
 * goes straight to Begin, which enters it in `opening` and looks for a hidden popup or a template.
 * When the opening animation has ended, the popup moves to popupStack, and on closing to
 * closingPopups until its animation reports the end. A finished close or a failed opening calls
 * OpenNext, and so does Update. WhenFree serves code that needs a screen without popups, open or
 * queued.
 */
#include "game/popups/PopupManager.h"

#include <algorithm>
#include <deque>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/device/Input.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/Describe.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(PopupManager);

namespace {

bool IsAbove(const SceneObject& one, const SceneObject& other) {
    // Popups may lie in different layers, so the layers decide first. Both popups need a parent.
    const SceneObject &layer = *one.Parent(), &otherLayer = *other.Parent();
    if (&layer != &otherLayer) return layer.SiblingIndex() > otherLayer.SiblingIndex();
    return one.SiblingIndex() > other.SiblingIndex();
}

struct Waiting {
    WeakRef<Component> owner;
    std::function<void()> begin;
};
// Requests of `WhenFree`. They survive a change of scenes.
std::deque<Waiting> waiting;
const OnProcessReset forget([] { waiting.clear(); });

const OnLowMemory forgetPopups([](Purgeable) {
    if (PopupManager::Instance()) PopupManager::Instance()->ForgetCachedPopups();
});

}  // namespace

void PopupManager::Destroyed() { templates.Clear(); }

// --- opening

void PopupManager::Open(eGamePopups popup, PopupData additionalData, PopupOptions options) {
    if (Instance())
        Instance()->OpenPopup(popup, std::move(additionalData), options);
    else
        LogWarning("Can't open {}: this scene has no PopupManager", NameOf(popup));
}

void PopupManager::OpenPopup(eGamePopups popup, PopupData additionalData, PopupOptions options) {
    // A second tap on a button must not open the popup twice. Requests with data pass, because
    // their data may differ.
    if (additionalData.empty() && std::ranges::count(opening, popup)) return;
    LogInfo("OpenPopup {} - {} - {} - {} - {}", NameOf(popup),
            additionalData.empty() ? "" : fmt::format("{} values", additionalData.size()), ToText(options.onTopFtue),
            ToText(options.forceOpen), options.bundle ? "Bundle" : "");

    const bool isElsewhere = options.atHub && !IsAtHub();
    if (options.forceOpen || !(isElsewhere || IsPopupOpenedOrOpening()))
        return Begin({popup, std::move(additionalData), std::move(options)});
    LogInfo("OpenPopup Queued {}", NameOf(popup));
    // Load the template now, so that it's ready when the popup's turn comes.
    if (!options.bundle && !templates.Find(popup, nullptr)) StartRoutine(templates.Load(popup));
    // A popup requested at the hub waits for the hub, even if the player has gone into a level
    // before its turn.
    options.atHub |= IsAtHub();
    PopupRequest request{popup, std::move(additionalData), std::move(options)};
    if (isFollowing)
        queuedPopups.AddFirst(std::move(request));
    else
        queuedPopups.Add(std::move(request));
}

void PopupManager::Begin(PopupRequest request) {
    const eGamePopups popup = request.popup;
    // Entered before any loading, so that other requests wait meanwhile. Each path from here has
    // to end in EndOpening, or the queue stands still.
    opening.push_back(popup);
    // If the cached popup is still open, create a second one.
    if (const auto cached = cachedPopups.find(popup);
        cached != cachedPopups.end() && cached->second && !cached->second->IsActiveSelf()) {
        SceneObject& object = *cached->second;
        object.SetSiblingIndex(object.Parent()->ChildCount() - 1);
        object.SetActive(true);
        return OpenNow(object.Need<BasePopup>(), std::move(request.data));
    }

    if (const PopupTemplates::Maker make = templates.Find(popup, request.options.bundle))
        Make(make, std::move(request));
    else if (request.options.bundle)
        AbortOpening(popup, "the bundle doesn't contain its template");
    else
        StartRoutine(FetchAndBegin(std::move(request)));
}

Routine PopupManager::FetchAndBegin(PopupRequest request) {
    co_await templates.Load(request.popup);
    if (const PopupTemplates::Maker make = templates.Find(request.popup, nullptr))
        Make(make, std::move(request));
    else
        AbortOpening(request.popup, fmt::format("templates/popups/{}.xml doesn't exist, not even in the remote content",
                                                NameOf(request.popup)));
}

void PopupManager::Make(const PopupTemplates::Maker& make, PopupRequest request) {
    const bool isAboveTutorial = request.options.onTopFtue && ftueParentObj && ftueParentObj->IsActiveSelf();
    WeakRef<SceneObject> made;
    try {
        made = make(isAboveTutorial ? *ftueParentObj : *popupParentObj);
    } catch (const std::exception& error) {
        return AbortOpening(request.popup, error.what());
    }
    auto* base = made ? made->Get<BasePopup>() : nullptr;
    if (!base) {
        const char* reason = made ? "its template isn't a popup" : "can't create anything from its template";
        if (made) made->Destroy();
        return AbortOpening(request.popup, reason);
    }
    base->popup = request.popup;
    OpenNow(*base, std::move(request.data));
}

void PopupManager::OpenNow(BasePopup& popup, PopupData additionalData) {
    const eGamePopups name = popup.popup;
    const auto opened = [self = WeakRef(this), popup = WeakRef(&popup), name] {
        if (!self || !popup) return;
        self->EndOpening(name);
        // The popup is on the stack before OnPopupOpenComplete runs, so that an override can
        // already close it.
        self->PushInStack(*popup);
        self->Complete(*popup);
    };
    const WeakRef<BasePopup> opening = &popup;
    try {
        popup.OnOpen(opened, std::move(additionalData));
    } catch (const std::exception& error) {
        std::erase(popupStack, opening);
        if (opening) opening->Object().Destroy();
        AbortOpening(name, error.what());
    }
}

// Catches exceptions, so that the player can close the popup and the next ones can open.
void PopupManager::Complete(BasePopup& popup) {
    try {
        popup.OnPopupOpenComplete();
    } catch (const std::exception& error) {
        LogError("Error in the popup {} after opening: {}", NameOf(popup.popup), error.what());
    }
}

// Does nothing if the popup is no longer in the list, because it failed after it was open.
void PopupManager::EndOpening(eGamePopups popup) {
    // Removes one entry, because two popups of the same kind may be opening at once.
    const auto entry = std::ranges::find(opening, popup);
    if (entry != opening.end()) opening.erase(entry);
}

// Opens the next popup, because the queue would otherwise wait for this one forever.
void PopupManager::AbortOpening(eGamePopups popup, std::string_view reason) {
    LogError("Can't open the popup {}: {}", NameOf(popup), reason);
    EndOpening(popup);
    OpenNext();
}

// --- the stack

void PopupManager::Withdraw(eGamePopups popup) { queuedPopups.Withdraw(popup); }

void PopupManager::PushInStack(BasePopup& popup) {
    // Insert the popup below those that have been opened above it in the meantime.
    const auto covers = [&popup](const WeakRef<BasePopup>& open) {
        return open && IsAbove(open->Object(), popup.Object());
    };
    // The stack runs from bottom to top. If C was opened above B but is ready first, the stack is
    // A, C, and B goes in before C: A, B, C.
    popupStack.insert(std::ranges::find_if(popupStack, covers), &popup);
}

BasePopup* PopupManager::TopPopup() const { return popupStack.empty() ? nullptr : popupStack.back().Get(); }

std::size_t PopupManager::CountAll() const {
    // Unlike IsPopupOpenedOrOpening, this includes the queue, and so requests that wait for the
    // hub.
    return opening.size() + popupStack.size() + closingPopups.size() + queuedPopups.Size();
}

bool PopupManager::IsPopupOpenedOrOpening() const {
    return !opening.empty() || !popupStack.empty() || !closingPopups.empty();
}

void PopupManager::CachePopup(eGamePopups popup, SceneObject& popupObj) {
    WeakRef<SceneObject>& kept = cachedPopups[popup];
    // One object per kind is kept. A second one, made while the first was still open, is
    // destroyed.
    if (!kept) kept = &popupObj;
    if (kept.Get() != &popupObj) popupObj.Destroy();
}

void PopupManager::ForgetCachedPopups() {
    std::erase_if(cachedPopups, [](const auto& cached) {
        if (!cached.second || cached.second->IsActiveSelf()) return false;
        cached.second->Destroy();
        return true;
    });
}

void PopupManager::PopFromStack(BasePopup& popup) {
    // If there is nothing to erase, the popup may still be opening or be closing already. In the
    // first case, the callback in BasePopup::OnOpen repeats the call.
    if (std::erase(popupStack, WeakRef<BasePopup>(&popup))) Close(popup, "PopFromStack");
}

void PopupManager::PopAllFromStack() {
    // Emptied before the loop, because closing can run code that opens or closes popups and would
    // change the list. Close is called directly, so overrides of ClosePopup can't refuse.
    const std::vector<WeakRef<BasePopup>> open = std::exchange(popupStack, {});
    for (auto popup = open.rbegin(); popup != open.rend(); ++popup)
        if (*popup) Close(**popup, "PopAllFromStack");
}

// The text behind `caller` must outlive the closing animation, as a literal does, because the
// callback keeps just the view.
void PopupManager::Close(BasePopup& popup, std::string_view caller) {
    closingPopups.push_back(&popup);
    popup.RestoreScreen();
    // Taken out before OnClose, which may destroy the popup. The flag makes OpenNext hold the
    // queue until the function has run.
    BasePopup::Completion afterClosing = popup.TakeAfterClosing();
    popup.isFollowed = static_cast<bool>(afterClosing);
    popup.OnClose([self = WeakRef(this), left = WeakRef(&popup), afterClosing = std::move(afterClosing),
                   name = popup.popup, caller] {
        if (self) {
            // The popup no longer counts as closing when `afterClosing` runs, so a popup requested
            // there can open at once if no other is in the way. If one is, `isFollowing` puts the
            // request at the front of the queue.
            std::erase(self->closingPopups, left);
            self->isFollowing = true;
        }
        if (afterClosing) afterClosing();
        // `afterClosing` may have destroyed the manager, for example by a change of scenes.
        if (!self) return;
        self->isFollowing = false;
        self->OpenNext();
        // Checked after OpenNext, so that a next popup of the same kind keeps the template.
        if (!self->IsNeeded(name)) self->templates.Release(name, caller);
    });
}

// Doesn't wait until the last popup has closed, because the screen behind them would flash up in between.
void PopupManager::OpenNext() {
    const auto isFollowed = [](const WeakRef<BasePopup>& closing) { return closing && closing->isFollowed; };
    if (!opening.empty() || !popupStack.empty() || std::ranges::any_of(closingPopups, isFollowed)) return;
    if (std::optional<PopupRequest> next = queuedPopups.TakeNext(IsAtHub())) {
        // Without this, OpenPopup would put the request back in the queue while the last popup is
        // still closing.
        next->options.forceOpen = true;
        OpenPopup(next->popup, std::move(next->data), std::move(next->options));
    }
}

bool PopupManager::IsNeeded(eGamePopups popup) const {
    const auto isOpen = [popup](const WeakRef<BasePopup>& open) { return open && open->popup == popup; };
    return cachedPopups.contains(popup) || std::ranges::count(opening, popup) ||
           std::ranges::any_of(popupStack, isOpen) || queuedPopups.Contains(popup);
}

// --- waiting for a free screen

void PopupManager::WhenFree(Component& owner, std::function<void()> begin) {
    waiting.push_back({&owner, std::move(begin)});
}

// Calls only one function at a time, because it may open a popup that the others have to wait for.
void PopupManager::CallNextWaiting() {
    if (CountAll() > 0 || AwayFromHub::count > 0 || Input::PointerHeld()) return;
    std::erase_if(waiting, [](const Waiting& one) { return !one.owner; });
    if (waiting.empty()) return;
    // Taken out before the call, because `begin` may add requests with WhenFree.
    const Waiting next = std::move(waiting.front());
    waiting.pop_front();
    next.begin();
}

// --- the back key

bool PopupManager::ClaimBackKey() {
    return (!Instance() || !Instance()->IsPopupOpenedOrOpening()) && Input::KeyPressed(Key::Back) &&
           Input::ClaimBackPressed();
}

void PopupManager::Update() {
    // Drop popups that were destroyed without being closed.
    for (auto* popups : {&popupStack, &closingPopups}) std::erase(*popups, WeakRef<BasePopup>());
    // Needed here too, because a popup that waits for the hub gets its turn when the player
    // arrives there, without another popup having closed.
    OpenNext();
    CallNextWaiting();
    if (Input::KeyPressed(Key::Back)) HandleBackKey();
}

void PopupManager::HandleBackKey() {
    BasePopup* top = TopPopup();
    // While the last popup closes, the key does nothing. If another one is open beneath it, the
    // key goes to that one.
    const bool isMoving = !opening.empty() || (!top && !closingPopups.empty());
    if (isMoving || (!top && !IsAtHub()) || !Input::ClaimBackPressed()) return;
    if (!top) return OpenPopup(eGamePopups::QUIT_CONFIRMATION, {}, {.onTopFtue = true});
    // During such a step the key opens the quit popup above the current one, or closes it if it's
    // already on top. Otherwise a popup with `closeOnBack` false swallows the key, because it has
    // been claimed by now.
    if (HomeTutorial::Get().BlocksScreen()) {
        if (top->popup == eGamePopups::QUIT_CONFIRMATION)
            top->ClosePopup(true);
        else
            OpenPopup(eGamePopups::QUIT_CONFIRMATION, {}, {.onTopFtue = true, .forceOpen = true});
    } else if (top->closeOnBack) {
        top->ClosePopup(true);
    }
}

PopupSample::PopupSample(std::initializer_list<eGamePopups> popups, Opening open) {
    for (const eGamePopups popup : popups) All()[popup] = open;
}

std::map<eGamePopups, PopupSample::Opening>& PopupSample::All() {
    // Created at the first call, so that PopupSample objects in other source files can register
    // during static initialization, whatever the order of the files.
    static std::map<eGamePopups, Opening> samples;
    return samples;
}

}  // namespace brisklane
