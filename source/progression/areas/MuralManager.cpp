/*
 * Loads murals and swaps them behind the hub. Each request runs as a routine that reads the
 * markup, builds the objects below `panel` and replaces `muralGo` if no newer request has been
 * made. If loading fails, the old mural stays. The callback runs in either case.
 */
#include "progression/areas/MuralManager.h"

#include "engine/core/Log.h"
#include "engine/data/RemoteContent.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "game/interfaces/LiveEvents.h"
#include "progression/areas/AreaController.h"

namespace brisklane {

DESCRIBE_COMPONENT(MuralManager);

namespace {

constexpr const char* leagueMural = "league";

// Fades in the new mural above the old one, then destroys the old one.
void Replace(SceneObject& old, SceneObject& mural) {
    // The group fades the whole mural as one. The reference is weak, because another request may
    // destroy this mural within the 0.4 s.
    const WeakRef whole = &mural.Add<CanvasGroup>();
    whole->alpha = 0;
    const auto show = [whole](float alpha) {
        if (whole) whole->alpha = alpha;
    };
    Tween::Value(old, 0, 1, 0.4f, show, {.end = [&old] { old.Destroy(); }});
}

}  // namespace

Task<WeakRef<SceneObject>> CreateMural(std::string name, WeakRef<SceneObject> parent) {
    try {
        const std::string text = AWAIT(RemoteContent::ReadFile(name, ".xml"));
        // The parent may have been destroyed while the file was being read, so it is checked only
        // now.
        if (parent) co_return &BuildObject(ParseMarkup(text, name + ".xml"), parent.Get());
    } catch (const std::exception& error) {
        LogWarning("Can't show the mural {}: {}", name, error.what());
    }
    co_return nullptr;
}

void MuralManager::Initialize() {
    Register();
    RemoteContent::Initialise();
    LoadHomeMural();
}

void MuralManager::LoadHomeMural(std::function<void()> callback) {
    LoadNewMural(League::Get().IsActive() ? leagueMural : CurrentArea::Get().Name(), std::move(callback));
}

SceneObject* MuralManager::Gardener() { return muralGo ? muralGo->Find("Gardener") : nullptr; }

WeakRef<AreaController> MuralManager::Area() const { return muralGo ? muralGo->Get<AreaController>() : nullptr; }

void MuralManager::SetVisible(bool visible) {
    // Switches off the canvases and not the objects. `Load` relies on this to see whether the
    // mural is visible.
    for (const SceneObject* shown : {panel.Get(), metaCharacter.Get()})
        if (auto* canvas = shown->GetInParents<Canvas>()) canvas->SetEnabled(visible);
}

void MuralManager::LoadNewMural(std::string name, std::function<void()> callback) {
    StartRoutine(Load(std::move(name), std::move(callback)));
}

Routine MuralManager::Load(std::string name, std::function<void()> callback) {
    const int request = ++requests;
    const WeakRef<SceneObject> made = AWAIT(CreateMural(name, panel));
    // If request 2 starts while 1 is still loading, 1 finds `requests` at 2 and discards its
    // mural, whichever finishes first.
    if (made && request != requests) {
        made->Destroy();
    } else if (made) {
        LogInfo("Addressables.Instantiated");
        // While the league's mural fades, the gardener already stands in the new one.
        if (SceneObject* gardener = Gardener(); gardener && name != leagueMural) gardener->SetActive(false);
        const WeakRef<SceneObject> old = std::exchange(muralGo, made);
        // A fade that nobody can see isn't worth running, so a hidden mural is replaced at once.
        if (old && panel->GetInParents<Canvas>()->IsEnabled())
            Replace(*old, *made);
        else if (old)
            old->Destroy();
        metaCharacter->SetActive(name != leagueMural);
    }
    // Runs after failed and outdated requests too, so that nobody waits forever.
    if (callback) callback();
}

}  // namespace brisklane
