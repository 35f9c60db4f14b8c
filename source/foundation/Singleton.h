#pragma once

#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// One object of T for the whole process, made at the first use. Main thread.
template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!instance) {
            all.push_back(std::make_unique<T>());
            instance = all.back().get();  // Initialize may already ask for it
            instance->Initialize();
        }
        return *instance;
    }
    // The next use starts over with a new one; those who hold the old one can go on with it.
    static void Reset() { instance = nullptr; }

protected:
    virtual ~Singleton() = default;
    virtual void Initialize() {}

private:
    static inline auto& all = *new std::vector<std::unique_ptr<T>>;  // usable until the very end
    static inline T* instance = nullptr;
};

// A component of which the first to wake stays, in all scenes. Later ones remove themselves and leave their object.
template <class T>
class SceneSingleton : public Component {
public:
    // None until one has woken.
    static Ref<T> Instance() { return instance; }
    static void Reset() { instance = {}; }

    void Wake() override {
        if (instance) {
            Destroy();
            return;
        }
        instance = static_cast<T*>(this);
        Object().KeepAcrossScenes();
        Initialize();
    }

protected:
    virtual void Initialize() {}

private:
    static inline Ref<T> instance;
};

}  // namespace brisklane
