/*
 * Turns a popup's name into a function that builds the popup, from a bundle, from the game's own
 * templates or from downloaded markup. `Load` keeps downloaded text in `opHandles`, which `Find`
 * searches last, so `Load` must finish before `Find` can use a download.
 */
#include "game/popups/PopupTemplates.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

namespace {

// The returned function owns its text, so it still works after `Release` has dropped the download.
// The markup is parsed when the function is called, not here.
PopupTemplates::Maker FromMarkup(std::string text, std::string name) {
    return [text = std::move(text), name = std::move(name)](SceneObject& parent) {
        return WeakRef(&BuildObject(ParseMarkup(text, name), &parent));
    };
}

}  // namespace

// Keeps a reference to the list instead of a copy. Rows that are added later are found too, but
// the list must outlive this object.
PopupTemplates::PopupTemplates(const std::vector<PopupTemplateRow>& list) : list(list) {}
PopupTemplates::~PopupTemplates() = default;

PopupTemplates::Maker PopupTemplates::Find(eGamePopups popup, const WeakRef<Bundle>& bundle) const {
    const auto row = std::ranges::find(list, popup, &PopupTemplateRow::Popup);
    if (bundle) {
        const std::string name = (row == list.end() ? NameOf(popup) : row->assetName) + ".xml";
        const std::string* text = bundle->File(name);
        return text ? FromMarkup(*text, name) : Maker();
    }
    // A row without a prefab falls back to the default path, as if the popup weren't listed.
    const std::string path = row != list.end() && row->Prefab ? row->Prefab.path : "popups/" + NameOf(popup);
    if (HasTemplate(path)) return [path](SceneObject& parent) { return CreateFromTemplate(path, &parent); };
    const auto fetched = opHandles.find(popup);
    return fetched == opHandles.end() ? Maker() : FromMarkup(fetched->second.Result(), NameOf(popup) + ".xml");
}

Routine PopupTemplates::Load(eGamePopups popup) {
    if (!RemoteContent::IsInitialised() || opHandles.contains(popup)) co_return;
    ContentHandle<std::string> handle(RemoteContent::ReadFile(NameOf(popup), ".xml"));
    if (!handle.IsDone()) AWAIT(Until([handle] { return handle.IsDone(); }));
    static_cast<void>(handle.Failure());  // mark as seen: the caller reports it
    // Does nothing if another load was faster.
    if (handle.Succeeded()) opHandles.emplace(popup, handle);
}

void PopupTemplates::Release(eGamePopups popup, std::string_view caller) {
    const auto handle = opHandles.find(popup);
    if (handle == opHandles.end()) return;
    LogInfo("{} {}", caller, ToText(handle->second.IsValid()));
    opHandles.erase(handle);
}

void PopupTemplates::Clear() { opHandles.clear(); }

}  // namespace brisklane
