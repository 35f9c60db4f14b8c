// Components of which there is one, reached by T::Instance():
//
//     class MainUI : public SceneInstance<MainUI> { void Initialize() override; };      // lives with its scene
//     class LivesManager : public SceneSingleton<LivesManager> { ... };                 // stays across scenes
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// What becomes of a second one that wakes while the first is there.
enum class Duplicate {
    Leaves,       // with its whole object
    LeavesAlone,  // its object stays
    Replaces,     // the first one leaves, with its object
};

template <class T, Duplicate second = Duplicate::Leaves, class Base = Component>
class SceneInstance : public Base {
public:
    // None until one has woken, and from its destruction on.
    static WeakRef<T> Instance() { return instance; }

    void Wake() final {
        if (instance) {
            if constexpr (second == Duplicate::Leaves) return Base::Object().Destroy();
            if constexpr (second == Duplicate::LeavesAlone) return Base::Destroy();
            instance->Object().Destroy();
        }
        instance = static_cast<T*>(this);
        Stay();
        Initialize();
    }

protected:
    // In place of Wake, for the one that is reached.
    virtual void Initialize() {}

private:
    virtual void Stay() {}
    static inline WeakRef<T> instance;
};

template <class T, Duplicate second = Duplicate::Leaves>
class SceneSingleton : public SceneInstance<T, second> {
protected:
    // Makes it, unless it exists.
    static T& Ensure(const char* objectName) {
        if (!T::Instance()) SceneObject::Create(objectName).template Add<T>();
        return *T::Instance();
    }

private:
    void Stay() final { this->Object().KeepAcrossScenes(); }
};

}  // namespace engine
