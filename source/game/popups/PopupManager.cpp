#include "game/popups/PopupManager.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/device/Input.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/Describe.h"
#include "game/neighbours/HomeTutorial.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

DESCRIBE_COMPONENT(PopupManager);

namespace {

// Makes a popup from the text of its template.
auto FromMarkup(std::string text, std::string name) {
    return [text = std::move(text), name = std::move(name)](SceneObject& parent) {
        return Ref(&BuildObject(ParseMarkup(text, name), &parent));
    };
}

// Of two popups, each on one of the layers.
bool IsAbove(const SceneObject& one, const SceneObject& other) {
    const SceneObject &layer = *one.Parent(), &otherLayer = *other.Parent();
    if (&layer != &otherLayer) return layer.SiblingIndex() > otherLayer.SiblingIndex();
    return one.SiblingIndex() > other.SiblingIndex();
}

// What a second tap asks for is there already, but each reward is one of its own.
bool BringsReward(const PopupData& data) { return !data.empty() && data.front().As<GenericRewardData>(); }

const AtLowMemory forgetPopups([](Needless) {
    if (PopupManager::Instance()) PopupManager::Instance()->ForgetCachedPopups();
});

}  // namespace

void PopupManager::Destroyed() { opHandles.clear(); }

// --- opening

void PopupManager::Open(eGamePopups popup, PopupData additionalData, PopupOptions options) {
    if (Instance())
        Instance()->OpenPopup(popup, std::move(additionalData), options);
    else
        LogWarning("No popup layer for {}", NameOf(popup));
}

void PopupManager::OpenPopup(eGamePopups popup, PopupData additionalData, PopupOptions options) {
    const auto& [onTopFtue, forceOpen, bundle] = options;
    if (popup == popupOpenInProgress && (forceOpen || !BringsReward(additionalData))) return;
    LogInfo("OpenPopup {} - {} - {} - {} - {}", NameOf(popup),
            additionalData.empty() ? "" : fmt::format("{} values", additionalData.size()), ToText(onTopFtue),
            ToText(forceOpen), bundle ? "Bundle" : "");

    if (!forceOpen && IsPopupOpenedOrOpening()) {
        LogInfo("OpenPopup Queued {}", NameOf(popup));
        queuedPopups.push_back({popup, std::move(additionalData), onTopFtue, bundle, atHub});
        // Ready when its turn comes.
        if (!bundle && !FindTemplate(popup)) StartRoutine(LoadPrefabCor(popup));
        return;
    }

    // One that is open already can't open a second time: then there are two.
    if (const auto cached = cachedPopups.find(popup);
        cached != cachedPopups.end() && cached->second && !cached->second->IsActiveSelf()) {
        SceneObject& object = *cached->second;
        object.SetSiblingIndex(object.Parent()->ChildCount() - 1);
        object.SetActive(true);
        return OpenNow(*object.Get<BasePopup>(), std::move(additionalData));
    }

    popupOpenInProgress = popup;
    if (const Maker make = bundle ? FindInBundle(popup, bundle) : FindTemplate(popup))
        InstantiatePrefab(popup, make, std::move(additionalData), onTopFtue);
    else if (bundle)
        GiveUp(popup, "its bundle has no template for it");
    else
        StartRoutine(LoadAndInstantiatePrefabCor(popup, std::move(additionalData), onTopFtue));
}

void PopupManager::InstantiatePrefab(eGamePopups popup, const Maker& make, PopupData additionalData, bool onTopFtue) {
    SceneObject& parent =
        onTopFtue && ftueParentObj && ftueParentObj->IsActiveSelf() ? *ftueParentObj : *popupParentObj;
    Ref<SceneObject> made;
    try {
        made = make(parent);
    } catch (const std::exception& error) {
        return GiveUp(popup, error.what());
    }
    auto* base = made ? made->Get<BasePopup>() : nullptr;
    if (!base) {
        const char* reason = made ? "its template is no popup" : "its template can't be used";
        if (made) made->Destroy();
        return GiveUp(popup, reason);
    }
    base->popup = popup;
    OpenNow(*base, std::move(additionalData));
}

void PopupManager::OpenNow(BasePopup& popup, PopupData additionalData) {
    const eGamePopups name = popup.popup;
    const auto opened = [self = Ref(this), popup = Ref(&popup), name] {
        if (!self || !popup) return;
        self->PushInStack(*popup);
        self->Complete(*popup);
        if (self && self->popupOpenInProgress == name) self->popupOpenInProgress = eGamePopups::NONE;
    };
    const Ref<BasePopup> opening = &popup;
    try {
        popup.OnOpen(opened, std::move(additionalData));
    } catch (const std::exception& error) {
        std::erase(popupStack, opening);
        if (opening) opening->Object().Destroy();
        GiveUp(name, error.what());
    }
}

// Whatever goes wrong in an open popup: the player can close it, and the next ones come.
void PopupManager::Complete(BasePopup& popup) {
    try {
        popup.OnPopupOpenComplete();
    } catch (const std::exception& error) {
        LogError("The popup {} opened with a fault: {}", NameOf(popup.popup), error.what());
    }
}

// The next ones must not wait for a popup that never comes.
void PopupManager::GiveUp(eGamePopups popup, std::string_view reason) {
    LogError("The popup {} can't be opened: {}", NameOf(popup), reason);
    if (popupOpenInProgress == popup) popupOpenInProgress = eGamePopups::NONE;
    if (!IsPopupOpenedOrOpening()) OpenNext();
}

// --- templates

PopupManager::Maker PopupManager::FindTemplate(eGamePopups popup) const {
    const auto row = std::ranges::find(popupList, popup, &PopupTemplateRow::Popup);
    const std::string path = row != popupList.end() && row->Prefab ? row->Prefab.path : "popups/" + NameOf(popup);
    if (!HasTemplate(path)) return {};
    return [path](SceneObject& parent) { return CreateFromTemplate(path, &parent); };
}

PopupManager::Maker PopupManager::FindInBundle(eGamePopups popup, Ref<Bundle> bundle) const {
    const auto row = std::ranges::find(popupList, popup, &PopupTemplateRow::Popup);
    const std::string name = (row == popupList.end() ? NameOf(popup) : row->assetName) + ".xml";
    const std::string* text = bundle->File(name);
    if (!text) return {};
    return FromMarkup(*text, name);
}

Routine PopupManager::LoadPrefabCor(eGamePopups popup) {
    if (!RemoteContent::IsInitialised() || opHandles.contains(popup)) co_return;
    ContentHandle<std::string> handle(RemoteContent::ReadFile(NameOf(popup), ".xml"));
    const Wait loaded = Until([handle] { return handle.IsDone(); });
    if (!handle.IsDone()) co_await loaded;
    static_cast<void>(handle.Failure());  // GiveUp tells of it, if the popup's turn comes
    // Another load may have been faster.
    if (handle.Succeeded()) opHandles.emplace(popup, handle);
}

Routine PopupManager::LoadAndInstantiatePrefabCor(eGamePopups popup, PopupData additionalData, bool onTopFtue) {
    co_await LoadPrefabCor(popup);
    const auto handle = opHandles.find(popup);
    if (handle == opHandles.end()) {
        GiveUp(popup, fmt::format("there is no templates/popups/{}.xml, and none came from outside", NameOf(popup)));
        co_return;
    }
    const Maker make = FromMarkup(handle->second.Result(), NameOf(popup) + ".xml");
    InstantiatePrefab(popup, make, std::move(additionalData), onTopFtue);
}

// --- the stack

void PopupManager::Withdraw(eGamePopups popup) {
    std::erase_if(queuedPopups, [popup](const PopupQueueData& one) { return one.Popup == popup; });
}

void PopupManager::SetAtHub(bool isAtHub) {
    atHub = isAtHub;
    if (!IsPopupOpenedOrOpening()) OpenNext();
}

void PopupManager::PushInStack(BasePopup& popup) {
    // One that opens slowly may have been covered meanwhile.
    const auto covers = [&popup](const Ref<BasePopup>& open) {
        return open && IsAbove(open->Object(), popup.Object());
    };
    popupStack.insert(std::ranges::find_if(popupStack, covers), &popup);
}

BasePopup* PopupManager::TopPopup() const { return popupStack.empty() ? nullptr : popupStack.back().Get(); }

std::size_t PopupManager::CountAll() const {
    return popupStack.size() + queuedPopups.size() + (popupOpenInProgress != eGamePopups::NONE);
}

bool PopupManager::IsPopupOpenedOrOpening() const {
    return !popupStack.empty() || popupOpenInProgress != eGamePopups::NONE;
}

void PopupManager::CachePopup(eGamePopups popup, SceneObject& popupObj) {
    Ref<SceneObject>& kept = cachedPopups[popup];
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
    if (std::erase(popupStack, Ref<BasePopup>(&popup))) Close(popup, "PopFromStack");
}

void PopupManager::PopAllFromStack() {
    const std::vector<Ref<BasePopup>> open = std::exchange(popupStack, {});
    for (auto popup = open.rbegin(); popup != open.rend(); ++popup)
        if (*popup) Close(**popup, "PopAllFromStack");
}

void PopupManager::Close(BasePopup& popup, std::string_view caller) {
    popup.PutBack();
    popup.OnClose([self = Ref(this), follower = popup.TakeFollower(), closed = popup.popup, caller] {
        if (follower) follower();
        if (!self) return;
        if (!follower || !self->IsPopupOpenedOrOpening()) self->OpenNext();
        self->Release(closed, caller);
    });
}

void PopupManager::OpenNext() {
    const auto first =
        std::ranges::find_if(queuedPopups, [this](const PopupQueueData& one) { return atHub || !one.FromHub; });
    if (first == queuedPopups.end()) return;
    PopupQueueData next = std::move(*first);
    queuedPopups.erase(first);
    OpenPopup(next.Popup, std::move(next.AdditionalData), {.onTopFtue = next.OnTopFtue, .bundle = next.Bundle});
}

// What came from the remote content is kept only while somebody may need it again.
void PopupManager::Release(eGamePopups popup, std::string_view caller) {
    const auto isUsed = [popup](const Ref<BasePopup>& open) { return open && open->popup == popup; };
    const auto handle = opHandles.find(popup);
    if (handle == opHandles.end() || cachedPopups.contains(popup) || popupOpenInProgress == popup ||
        std::ranges::any_of(popupStack, isUsed) ||
        std::ranges::find(queuedPopups, popup, &PopupQueueData::Popup) != queuedPopups.end())
        return;
    LogInfo("{} {}", caller, ToText(handle->second.IsValid()));
    opHandles.erase(handle);
}

// --- the back key

bool PopupManager::ClaimBackBelow() {
    return (!Instance() || !Instance()->IsPopupOpenedOrOpening()) && Input::KeyPressed(Key::Back) &&
           Input::ClaimBackPressed();
}

void PopupManager::Update() {
    if (popupOpenInProgress != eGamePopups::NONE || !Input::KeyPressed(Key::Back)) return;
    BasePopup* top = TopPopup();
    if ((!top && !asksToQuit) || !Input::ClaimBackPressed()) return;
    if (!top) return OpenPopup(eGamePopups::QUIT_CONFIRMATION, {}, {.onTopFtue = true});
    if (HomeTutorial::Get().HoldsScreen()) {
        if (top->popup == eGamePopups::QUIT_CONFIRMATION)
            top->ClosePopup(true);
        else
            OpenPopup(eGamePopups::QUIT_CONFIRMATION, {}, {.onTopFtue = true, .forceOpen = true});
    } else if (top->closeOnBack) {
        top->ClosePopup(true);
    }
}

}  // namespace brisklane
