#pragma once

#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/WeakRef.h"

namespace engine {

class SceneObject;

// A loaded scene: the owner of its top objects.
class Scene : public WeakRefTarget {
public:
    explicit Scene(std::string name) : name(std::move(name)) {}
    const std::string name;
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots; }

private:
    friend class SceneObject;
    friend class Scenes;
    friend class World;
    std::vector<std::unique_ptr<SceneObject>> roots;
};

// A scene on its way in. With activation held it waits at 0.9, asleep, and is dropped once nobody holds this any more.
struct SceneLoading {
    float progress = 0;
    bool allowActivation = true;
    bool done = false;  // also once nobody wants it any more
};

// The scenes that are loaded. Reads them from scenes/NAME.xml of the content.
class Scenes {
public:
    // Loads a scene beside the others, before the call returns.
    static WeakRef<Scene> Load(std::string_view name);
    // The same over the next frames.
    static std::shared_ptr<SceneLoading> LoadInBackground(std::string name, bool allowActivation = true);
    // The game begins anew with this one: after the running frame, everything goes that is not kept across scenes.
    // Loads in the background that were begun before the call are given up.
    static void ReplaceAll(std::string name);
    // Stopped once the game begins anew. Whoever works over several frames for what stands now asks it after each wait.
    static std::stop_token StopToken();
    static std::shared_ptr<SceneLoading> Unload(std::string_view name);
    static bool IsLoaded(std::string_view name);
    // Where new objects go.
    static WeakRef<Scene> Active();
    static void SetActive(std::string_view name);

    // The owner of what is kept across scenes.
    static Scene* Kept();

    // All top objects of all scenes, those kept across scenes first.
    static std::vector<SceneObject*> Roots();
    // An active object by its name, or by a path that begins with that of a top object.
    static SceneObject* FindObject(std::string_view nameOrPath);
    // Every active component of a kind, in the order of the trees.
    template <class T>
    static std::vector<T*> FindAll(bool hiddenToo = false);
    template <class T>
    static T* FindFirst(bool hiddenToo = false) {
        const std::vector<T*> all = FindAll<T>(hiddenToo);
        return all.empty() ? nullptr : all.front();
    }
};

}  // namespace engine

#include "engine/scene/SceneObject.h"

namespace engine {

template <class T>
std::vector<T*> Scenes::FindAll(bool hiddenToo) {
    std::vector<T*> found;
    for (SceneObject* root : Roots()) root->CollectInChildren(found, hiddenToo);
    return found;
}

}  // namespace engine
