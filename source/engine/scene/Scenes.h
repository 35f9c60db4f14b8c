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

// A loaded scene, which owns its root objects.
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

// A scene that is being loaded. If allowActivation is false, loading stops at 0.9, before the scene wakes, until you
// set it to true. Until then, the scene is dropped if nobody holds this object any more.
struct SceneLoading {
    float progress = 0;
    bool allowActivation = true;
    bool done = false;  // also true if loading was cancelled
};

// All loaded scenes. They are read from scenes/NAME.xml in the content.
class Scenes {
public:
    // Loads another scene before returning. The others stay. If the file can't be read, logs the reason, and the scene
    // is empty.
    static WeakRef<Scene> Load(std::string_view name);
    // Like Load, but during the next frames.
    static std::shared_ptr<SceneLoading> LoadInBackground(std::string name, bool allowActivation = true);
    // Replaces all scenes with this one after the current frame. Objects that are kept across scenes stay. Cancels
    // scenes that are still being loaded in the background.
    static void ReplaceAll(std::string name);
    // Stopped by ReplaceAll. Code that runs over several frames must check the token after each wait.
    static std::stop_token StopToken();
    static std::shared_ptr<SceneLoading> Unload(std::string_view name);
    static bool IsLoaded(std::string_view name);
    // The scene to which new objects are added.
    static WeakRef<Scene> Active();
    static void SetActive(std::string_view name);

    // The owner of all objects that are kept across scenes.
    static Scene* PersistentScene();

    // The root objects of all scenes, starting with those that are kept across scenes.
    static std::vector<SceneObject*> Roots();
    // Finds an active object by its name, or by a path that starts with a root object.
    static SceneObject* FindObject(std::string_view nameOrPath);
    // Finds all active components of a type, in the order of the trees.
    template <class T>
    static std::vector<T*> FindAll(bool includeHidden = false);
    template <class T>
    static T* FindFirst(bool includeHidden = false) {
        const std::vector<T*> all = FindAll<T>(includeHidden);
        return all.empty() ? nullptr : all.front();
    }

private:
    friend class World;
    // Unloads all scenes, and destroys the objects that are kept across scenes.
    static void Clear();
};

}  // namespace engine

#include "engine/scene/SceneObject.h"

namespace engine {

template <class T>
std::vector<T*> Scenes::FindAll(bool includeHidden) {
    std::vector<T*> found;
    for (SceneObject* root : Roots()) root->CollectInChildren(found, includeHidden);
    return found;
}

}  // namespace engine
