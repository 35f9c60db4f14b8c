#pragma once

#include <boost/container/small_vector.hpp>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace engine {

class Scene;

// The position of a rectangle in the rectangle around it. Anchors are fractions of the outer one (0: left or bottom, 1:
// right or top).
struct AnchoredRect {
    Vec2 anchorMin{0.5f, 0.5f};
    Vec2 anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 at;    // of the pivot, from its anchor
    Vec2 size;  // added to the size between the anchors
    bool operator==(const AnchoredRect&) const = default;
};

// A temporary change that a clip adds to an object's position, rotation and scale. The object's own values stay the
// same.
struct Pose {
    Vec2 shift;
    float turn = 0;  // in degrees, counter-clockwise
    Vec2 stretch{1, 1};
    bool operator==(const Pose&) const = default;
};

// A named object in a scene, with a position, children and components. It is owned by its parent or its scene.
// Everything else holds a WeakRef to it. Positions are relative to the parent, unless the name contains World.
class SceneObject final : public WeakRefTarget {
public:
    // Creates an object below `parent`, or at the top of the active scene.
    static SceneObject& Create(std::string_view name, SceneObject* parent = nullptr);
    SceneObject(std::string_view name, Scene* scene);
    ~SceneObject() override;

    std::string name;
    std::string tag;

    // --- the tree. It contains hidden objects, but not destroyed ones.
    SceneObject* Parent() const { return parent; }
    std::size_t ChildCount() const { return children.size(); }
    SceneObject& Child(std::size_t index) const;
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    // Finds an object by its path, such as "Frame/Title". ".." is the parent. Returns `nullptr` if it is missing.
    SceneObject* Find(std::string_view path) const;
    // Like `Find`, but throws MissingReference, so that a mistake in a template is reported.
    SceneObject& Need(std::string_view path) const;
    // Finds an object by its name. Searches the children first, and then below each of them.
    SceneObject* FindDescendant(std::string_view name) const;
    void SetParent(SceneObject* newParent, bool keepWorldPosition = true);
    std::size_t SiblingIndex() const;
    void SetSiblingIndex(std::size_t index);
    std::string Path() const;
    bool IsBelow(const SceneObject& other) const;

    // --- active and hidden
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; }
    void SetActive(bool on);

    // Before this returns, its components are notified, the object leaves the tree and references to it become null.
    // Only its memory is freed later, at the end of the frame.
    void Destroy();
    void KeepAcrossScenes();

    // --- components
    template <class T>
    T& Add() {
        auto made = std::make_unique<T>();
        T& component = *made;
        Attach(std::move(made), Component::StepsOf<T>());
        return component;
    }
    template <class T>
    T* Get() const {
        for (const auto& component : components)
            if (component->Exists())
                if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    // Like `Get`, but throws MissingReference, so that a mistake in a template is reported.
    template <class T>
    T& Need() const {
        if (T* found = Get<T>()) return *found;
        ThrowMissingComponent(typeid(T));
    }
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    // Searches this object and those below it, in the order of the tree.
    template <class T>
    T* GetInChildren(bool includeHidden = false) const {
        if (!includeHidden && !active) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children)
            if (T* found = child->GetInChildren<T>(includeHidden)) return found;
        return nullptr;
    }
    // Like `GetInParents` and `GetInChildren`, but throw MissingReference, as `Need` does.
    template <class T>
    T& NeedInParents() const {
        if (T* found = GetInParents<T>()) return *found;
        ThrowMissingComponent(typeid(T));
    }
    template <class T>
    T& NeedInChildren(bool includeHidden = false) const {
        if (T* found = GetInChildren<T>(includeHidden)) return *found;
        ThrowMissingComponent(typeid(T));
    }
    template <class T>
    void CollectInChildren(std::vector<T*>& found, bool includeHidden = false) const {
        if (!includeHidden && !active) return;
        for (const auto& component : components)
            if (component->Exists())
                if (auto* fitting = dynamic_cast<T*>(component.get())) found.push_back(fitting);
        for (const auto& child : children) child->CollectInChildren(found, includeHidden);
    }
    const auto& Components() const { return components; }

    // --- position
    // For an object with a rectangle, the position is that of its pivot, from its anchor.
    Vec2 Position() const { return rect ? rect->at : position; }
    void SetPosition(Vec2 place);
    float Rotation() const { return rotation; }  // in degrees, counter-clockwise
    void SetRotation(float degrees);
    Vec2 Scale() const { return scale; }
    void SetScale(Vec2 factor);
    void SetScale(float factor) { SetScale(Vec2{factor, factor}); }
    // Objects with a smaller depth are closer to the viewer: they are drawn in front of others with the same order, and
    // are touched first.
    float Depth() const { return depth; }
    void SetDepth(float value);

    const Pose& GetPose() const { return pose; }
    void SetPose(const Pose& added);

    Vec2 WorldPosition() const;
    void SetWorldPosition(Vec2 place);
    float WorldDepth() const;
    const Affine& WorldTransform() const;
    Vec2 ToWorld(Vec2 point) const { return WorldTransform() * point; }
    Vec2 ToLocal(Vec2 worldPoint) const { return WorldTransform().Inverse() * worldPoint; }

    // --- rectangles in the user interface
    bool HasRect() const { return rect.has_value(); }
    const AnchoredRect& GetRect() const { return *rect; }
    void SetRect(const AnchoredRect& place);
    void SetAnchoredPosition(Vec2 place);
    // The rectangle relative to the object's origin, which is the pivot.
    Rect LocalRect() const;
    Rect WorldRect() const;  // the bounding box, if the object is turned

private:
    friend class Component;
    friend class Scene;
    friend class World;
    friend class SceneBuilder;
    // Creates an object that stays asleep until RefreshActive. `scene` is only used if there is no parent.
    static SceneObject& Place(std::string_view name, SceneObject* parent, Scene* scene);
    void Attach(std::unique_ptr<Component> component, unsigned steps);
    [[noreturn]] void ThrowMissingComponent(const std::type_info& type) const;
    void RefreshActive();
    void MarkActive(std::vector<WeakRef<SceneObject>>& changed);
    void WakeComponents();
    void SwitchComponents();
    void Switch(Component& component);
    void EndComponents();
    void ExpireTree();
    void SetScene(Scene* newScene);
    std::unique_ptr<SceneObject> Detach();
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    void MarkMoved();
    void UpdateTransform() const;

    Scene* scene = nullptr;
    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    boost::container::small_vector<std::unique_ptr<Component>, 2> components;
    bool activeSelf = true;
    bool active = false;
    bool beingBuilt = false;  // nothing wakes before the whole template exists
    bool ending = false;

    Vec2 position;
    Vec2 scale{1, 1};
    float rotation = 0;
    float depth = 0;
    Pose pose;
    std::optional<AnchoredRect> rect;
    mutable Affine world;
    mutable Vec2 rectSize;
    mutable bool worldKnown = false;
};

}  // namespace engine
