// Components that exist only once and are available through T::Instance():
//
//     class MainUI : public SceneInstance<MainUI> { void Initialize() override; };      // lives with its scene
//     class LivesManager : public SceneSingleton<LivesManager> { ... };                 // stays across scenes
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Decides which instance stays if a second one wakes.
enum class Duplicate {
    DestroyNewObject,     // the second is destroyed with its object
    DestroyNewComponent,  // the second is destroyed, but its object stays
    DestroyOldObject,     // the first is destroyed with its object
};

template <class T, Duplicate second = Duplicate::DestroyNewObject, class Base = Component>
class SceneInstance : public Base {
public:
    // Null until an instance has woken, and after it has been destroyed.
    static WeakRef<T> Instance() { return instance; }

    void Wake() final {
        if (instance) {
            if constexpr (second == Duplicate::DestroyNewObject) return Base::Object().Destroy();
            if constexpr (second == Duplicate::DestroyNewComponent) return Base::Destroy();
            instance->Object().Destroy();
        }
        instance = static_cast<T*>(this);
        Stay();
        Initialize();
    }

protected:
    // Override this instead of Wake. It is only called for the instance that stays.
    virtual void Initialize() {}

private:
    virtual void Stay() {}
    static inline WeakRef<T> instance;
};

template <class T, Duplicate second = Duplicate::DestroyNewObject>
class SceneSingleton : public SceneInstance<T, second> {
protected:
    static T& Ensure(const char* objectName) {
        if (!T::Instance()) SceneObject::Create(objectName).template Add<T>();
        return *T::Instance();
    }

private:
    void Stay() final { this->Object().KeepAcrossScenes(); }
};

}  // namespace engine
