#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// A component of which there is one in the game: the first to wake stays over all scenes, and any other leaves at once
// together with its object.
template <class T>
class OnlyOne : public Component {
public:
    static inline Ref<T> Instance;

    void Wake() final {
        if (Instance) return Object().Destroy();
        Instance = static_cast<T*>(this);
        Object().KeepAcrossScenes();
        Begin();
    }
    void Destroyed() final {
        if (Instance == static_cast<T*>(this)) Instance = nullptr;
    }

protected:
    // Makes it, unless it exists.
    static void Ensure(const char* objectName) {
        if (!Instance) SceneObject::Create(objectName).Add<T>();
    }
    // In place of Wake, for the one that stays.
    virtual void Begin() {}
};

}  // namespace brisklane
