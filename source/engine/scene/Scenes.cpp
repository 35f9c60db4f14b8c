/*
 * Owns the loaded scenes and changes them, at once or after a frame. A scene is first built asleep
 * by `Build`, and `Enter` then adds it to the list and wakes it. `ReplaceAll`, `Unload` and
 * `LoadInBackground` queue their work with `World::AfterFrame`. Queued loads carry a stop token,
 * which the next `ReplaceAll` stops, so that an outdated request doesn't bring its scene in. Kept
 * objects are in a scene of their own outside the list, so unloading the others leaves them alone.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>

#include "engine/core/CancelScope.h"
#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/WakeScene.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct Loaded {
    Scene kept{""};
    std::vector<std::unique_ptr<Scene>> scenes;
    // Becomes null when the scene is freed. `Scenes::Active` then chooses another.
    WeakRef<Scene> active;
};

Loaded& All() {
    static Loaded& loaded = *new Loaded;  // never destroyed: objects may outlive other statics
    return loaded;
}

// Loading doesn't check for duplicates, so several scenes may share a name. The one loaded first
// is found.
Scene* FindScene(std::string_view name) {
    for (const auto& scene : All().scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

// `Destroy` takes the object out of the list. The list is read again each time, because components
// may add or destroy other roots while they are notified.
void DestroyRoots(Scene& scene) {
    while (!scene.Roots().empty()) scene.Roots().back()->Destroy();
}

// Ends with the next ReplaceAll.
CancelScope& CurrentScope() {
    static CancelScope& standing = *new CancelScope;
    return standing;
}
std::stop_token StartNewScope() {
    CurrentScope().End();
    return CurrentScope().StopToken();
}

void UnloadAll() {
    // The list is emptied first, so components that load a scene while they are notified don't
    // change the list in this loop.
    for (const auto& scene : std::exchange(All().scenes, {})) DestroyRoots(*scene);
}

const OnProcessReset forget([] {
    StartNewScope();
    UnloadAll();
});

// Builds a scene without waking it. If its file is invalid, the scene is empty.
std::unique_ptr<Scene> Build(std::string name) {
    auto scene = std::make_unique<Scene>(std::move(name));
    try {
        BuildScene(*scene);
    } catch (const std::exception& error) {
        LogError("The scene \"{}\" can't be shown: {}", scene->name, error.what());
        // Removes what was built before the error. The scene itself is still returned, so callers
        // don't have to handle null.
        DestroyRoots(*scene);
    }
    return scene;
}

WeakRef<Scene> Enter(std::unique_ptr<Scene> scene) {
    const WeakRef<Scene> entered = scene.get();
    // Added before it wakes, so that its components can already find it among the loaded scenes.
    // The choice of the active scene isn't changed here.
    All().scenes.push_back(std::move(scene));
    WakeScene(*entered);
    return entered;
}

// A count instead of a flag, so that each waiting scene can tell whether a warning came after it
// was built.
int memoryWarnings = 0;
const OnLowMemory countMemoryWarnings([](Purgeable what) { memoryWarnings += what == Purgeable::Cached; });

struct Loading : SceneLoading {
    ~Loading() { Drop(); }
    void Drop() {
        // Destroys the roots, so that their components are notified. `scene` is emptied first, so
        // a second call does nothing.
        if (const auto dropped = std::move(scene)) DestroyRoots(*dropped);
    }
    std::unique_ptr<Scene> scene;  // until it is activated, unless memory runs low
    int memoryWarningsBefore = 0;
};

}  // namespace

Scene* Scenes::PersistentScene() { return &All().kept; }

void Scenes::Clear() {
    DestroyRoots(All().kept);
    UnloadAll();
}

WeakRef<Scene> Scenes::Active() {
    Loaded& all = All();
    if (!all.active) {
        // Makes sure that new objects have a scene to go to, even before one is loaded.
        if (all.scenes.empty()) all.scenes.push_back(std::make_unique<Scene>("empty"));
        all.active = all.scenes.front().get();
    }
    return all.active;
}

bool Scenes::IsLoaded(std::string_view name) { return FindScene(name) != nullptr; }
void Scenes::SetActive(std::string_view name) {
    if (Scene* scene = FindScene(name)) All().active = scene;
}

WeakRef<Scene> Scenes::Load(std::string_view name) { return Enter(Build(std::string(name))); }

std::shared_ptr<SceneLoading> Scenes::LoadInBackground(std::string name, bool allowActivation) {
    auto loading = std::make_shared<Loading>();
    loading->allowActivation = allowActivation;
    // Runs after each frame until activation is allowed.
    struct Step {
        std::string name;
        // Weak, so that a scene that waits for activation is dropped when the caller lets go of
        // it.
        std::weak_ptr<Loading> found;
        std::shared_ptr<Loading> kept;  // lets loading finish even if the caller drops it
        std::stop_token wanted;
        void operator()() const {
            const std::shared_ptr<Loading> loading = found.lock();
            if (!loading) return;
            if (wanted.stop_requested()) {
                loading->Drop();
            } else if (loading->allowActivation) {
                // There is no scene yet if activation was allowed from the start, or if low memory
                // made `Hold` drop it. It is built now in both cases.
                Enter(loading->scene ? std::move(loading->scene) : Build(name));
            } else {
                Hold(*loading);
                // Queues a copy of this step, and returns before the loading is marked as done.
                return World::AfterFrame(*this);
            }
            loading->progress = 1;
            loading->done = true;
        }
        void Hold(Loading& loading) const {
            // Builds the scene the first time. Later, progress is 0.9, so after a memory warning
            // the scene is dropped and not built again until activation.
            if (loading.progress < 0.9f) {
                loading.scene = Build(name);
                loading.memoryWarningsBefore = memoryWarnings;
                loading.progress = 0.9f;
            } else if (loading.memoryWarningsBefore != memoryWarnings) {
                loading.Drop();
            }
        }
    };
    World::AfterFrame(Step{std::move(name), loading, allowActivation ? loading : nullptr, StopToken()});
    // The shared pointer still runs the destructor of `Loading`, which drops a waiting scene,
    // although `SceneLoading` has no virtual one.
    return loading;
}

void Scenes::ReplaceAll(std::string name) {
    // The new scope starts at the call, not after the frame. So if this is called twice in a
    // frame, the second call stops the first.
    World::AfterFrame([name = std::move(name), wanted = StartNewScope()] {
        if (wanted.stop_requested()) return;  // another scene was requested in the same frame
        UnloadAll();
        SetActive(Load(name)->name);
    });
}

std::stop_token Scenes::StopToken() { return CurrentScope().StopToken(); }

std::shared_ptr<SceneLoading> Scenes::Unload(std::string_view name) {
    auto leaving = std::make_shared<SceneLoading>();
    // The scene is looked up now, but may be gone when this runs. Then, or if the name is unknown,
    // the result is simply marked as done.
    World::AfterFrame([scene = WeakRef<Scene>(FindScene(name)), leaving] {
        if (scene) {
            DestroyRoots(*scene);
            // Compares addresses, because another scene may have the same name.
            std::erase_if(All().scenes, [&](const auto& one) { return one.get() == scene.Get(); });
        }
        leaving->progress = 1;
        leaving->done = true;
    });
    return leaving;
}

std::vector<SceneObject*> Scenes::Roots() {
    std::vector<SceneObject*> roots;
    const auto add = [&roots](const Scene& scene) {
        for (const auto& root : scene.Roots()) roots.push_back(root.get());
    };
    add(All().kept);
    for (const auto& scene : All().scenes) add(*scene);
    return roots;
}

SceneObject* Scenes::FindObject(std::string_view nameOrPath) {
    const std::vector<SceneObject*> roots = Roots();
    const auto slash = nameOrPath.find('/');
    // Roots come first: "Menu/Title" looks for Title below each root called Menu, until an active
    // one is found.
    for (SceneObject* root : roots) {
        if (root->name != nameOrPath.substr(0, slash)) continue;
        SceneObject* found = slash == nameOrPath.npos ? root : root->Find(nameOrPath.substr(slash + 1));
        if (found && found->IsActive()) return found;
    }
    const auto below = [nameOrPath](const auto& self, const SceneObject& object) -> SceneObject* {
        for (const auto& child : object.Children()) {
            // Everything below a hidden object is hidden, too, so the whole branch is skipped.
            if (!child->IsActive()) continue;
            if (child->name == nameOrPath) return child.get();
            if (SceneObject* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    for (SceneObject* root : roots)
        if (SceneObject* found = root->IsActive() ? below(below, *root) : nullptr) return found;
    return nullptr;
}

}  // namespace engine
