#include "engine/scene/Scenes.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct Loaded {
    Scene kept{""};
    std::vector<std::unique_ptr<Scene>> scenes;
    Ref<Scene> active;
    std::vector<std::unique_ptr<Scene>> leaving;
};

Loaded& All() {
    static Loaded& loaded = *new Loaded;  // objects may outlive other statics
    return loaded;
}

Scene* FindScene(std::string_view name) {
    for (const auto& scene : All().scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

void DestroyRoots(Scene& scene) {
    while (!scene.Roots().empty()) scene.Roots().back()->Destroy();
}

std::stop_source& Standing() {
    static std::stop_source& standing = *new std::stop_source;
    return standing;
}
std::stop_token BeginAnew() {
    Standing().request_stop();
    Standing() = std::stop_source();
    return Standing().get_token();
}

const AtForgetting forget([] {
    BeginAnew();
    for (const auto& scene : std::exchange(All().scenes, {})) DestroyRoots(*scene);
});

}  // namespace

Scene* Scenes::Kept() { return &All().kept; }

Ref<Scene> Scenes::Active() {
    Loaded& all = All();
    if (!all.active) {
        if (all.scenes.empty()) all.scenes.push_back(std::make_unique<Scene>("empty"));
        all.active = all.scenes.front().get();
    }
    return all.active;
}

bool Scenes::IsLoaded(std::string_view name) { return FindScene(name) != nullptr; }
void Scenes::SetActive(std::string_view name) {
    if (Scene* scene = FindScene(name)) All().active = scene;
}

Ref<Scene> Scenes::Load(std::string_view name) {
    auto made = std::make_unique<Scene>(std::string(name));
    Scene* scene = made.get();
    All().scenes.push_back(std::move(made));
    try {
        BuildScene(*scene);
    } catch (const std::exception& error) {
        LogError("The scene \"{}\" can't be shown: {}", name, error.what());
    }
    return scene;
}

std::shared_ptr<SceneLoading> Scenes::LoadInBackground(std::string name, bool allowActivation) {
    auto loading = std::make_shared<SceneLoading>();
    loading->allowActivation = allowActivation;
    // Asks again after each frame until the activation is allowed.
    struct Step {
        std::string name;
        std::shared_ptr<SceneLoading> loading;
        std::stop_token wanted;
        void operator()() const {
            const bool isWanted = !wanted.stop_requested();
            if (loading->progress < 0.9f) loading->progress = 0.9f;
            if (isWanted && !loading->allowActivation) return World::AfterFrame(*this);
            if (isWanted) Load(name);
            loading->progress = 1;
            loading->done = true;
        }
    };
    World::AfterFrame(Step{std::move(name), loading, Wanted()});
    return loading;
}

void Scenes::LoadAlone(std::string name) {
    World::AfterFrame([name = std::move(name), wanted = BeginAnew()] {
        if (wanted.stop_requested()) return;  // somebody had another wish in the same frame
        for (const auto& scene : std::exchange(All().scenes, {})) DestroyRoots(*scene);
        SetActive(Load(name)->name);
    });
}

std::stop_token Scenes::Wanted() { return Standing().get_token(); }

std::shared_ptr<SceneLoading> Scenes::Unload(std::string_view name) {
    auto leaving = std::make_shared<SceneLoading>();
    World::AfterFrame([scene = Ref<Scene>(FindScene(name)), leaving] {
        if (scene) {
            DestroyRoots(*scene);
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
    for (SceneObject* root : roots) {
        if (root->name != nameOrPath.substr(0, slash)) continue;
        SceneObject* found = slash == nameOrPath.npos ? root : root->Find(nameOrPath.substr(slash + 1));
        if (found && found->IsActive()) return found;
    }
    const auto below = [nameOrPath](const auto& self, const SceneObject& object) -> SceneObject* {
        for (const auto& child : object.Children()) {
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
