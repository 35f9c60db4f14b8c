#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"

namespace engine {

class Scene;

// Where a rectangle lies in the one around it. Anchors are parts of that one (0 left or bottom, 1 right or top).
struct AnchoredRect {
    Vec2 anchorMin{0.5f, 0.5f};
    Vec2 anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 at;    // of the pivot, from its anchor
    Vec2 size;  // added to what the anchors span
    bool operator==(const AnchoredRect&) const = default;
};

// What a clip adds to an object's place. The object's own position, rotation and scale know nothing of it.
struct Pose {
    Vec2 shift;
    float turn = 0;  // degrees, against the clock
    Vec2 stretch{1, 1};
    bool operator==(const Pose&) const = default;
};

// A named thing in a scene: a place, children and components. Owned by its parent or its scene; everyone else
// holds a Ref. Positions are those of the parent's frame unless they say World.
class SceneObject final : public WeakRefTarget {
public:
    // A new object below `parent`, or at the top of the active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    SceneObject(std::string name, Scene* scene);
    ~SceneObject() override;

    std::string name;
    std::string tag;

    // --- the tree. Destroyed objects have left it; hidden ones stand in it.
    SceneObject* Parent() const { return parent; }
    std::size_t ChildCount() const { return children.size(); }
    SceneObject& Child(std::size_t index) const;
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    // By path, "Frame/Title"; ".." is the parent. None when missing.
    SceneObject* Find(std::string_view path) const;
    // By name: the children first, then below each of them.
    SceneObject* FindDescendant(std::string_view name) const;
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    std::size_t SiblingIndex() const;
    void SetSiblingIndex(std::size_t index);
    std::string Path() const;
    bool IsBelow(const SceneObject& other) const;

    // --- switching
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; }
    void SetActive(bool on);

    // Inside the call its components hear of it, it leaves the tree and references to it are none; only the memory
    // is freed at the end of the frame.
    void Destroy();
    // Survives the loading of other scenes.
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
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* at = this; at; at = at->parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    // Here or below, in the order of the tree.
    template <class T>
    T* GetInChildren(bool hiddenToo = false) const {
        if (!hiddenToo && !active) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children)
            if (T* found = child->GetInChildren<T>(hiddenToo)) return found;
        return nullptr;
    }
    template <class T>
    void CollectInChildren(std::vector<T*>& found, bool hiddenToo = false) const {
        if (!hiddenToo && !active) return;
        for (const auto& component : components)
            if (component->Exists())
                if (auto* fitting = dynamic_cast<T*>(component.get())) found.push_back(fitting);
        for (const auto& child : children) child->CollectInChildren(found, hiddenToo);
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // --- place
    // For an object of the interface: where its pivot lies, from its anchor.
    Vec2 Position() const { return rect ? rect->at : position; }
    void SetPosition(Vec2 place);
    float Rotation() const { return rotation; }  // degrees, against the clock
    void SetRotation(float degrees);
    Vec2 Scale() const { return scale; }
    void SetScale(Vec2 factor);
    void SetScale(float factor) { SetScale(Vec2{factor, factor}); }
    // Order of drawing and of hits among equals: the smaller, the nearer to the viewer.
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

    // --- rectangles of the interface
    bool HasRect() const { return rect.has_value(); }
    const AnchoredRect& GetRect() const { return *rect; }
    void SetRect(const AnchoredRect& place);
    // Moves the pivot to `place` from its anchor.
    void SetAnchoredPosition(Vec2 place);
    // The rectangle in the object's own frame, whose origin is the pivot.
    Rect LocalRect() const;
    Rect WorldRect() const;  // around it, if it is turned

private:
    friend class Component;
    friend class Scene;
    friend class World;
    friend class SceneBuilder;
    // Makes an object that sleeps until RefreshActive. The scene counts only without a parent.
    static SceneObject& Place(std::string name, SceneObject* parent, Scene* scene);
    void Attach(std::unique_ptr<Component> component, unsigned steps);
    void RefreshActive();
    void MarkActive(std::vector<WeakRef<SceneObject>>& changed);
    void WakeComponents();
    void SwitchComponents();
    void Switch(Component& component);
    void EndComponents();
    void Vanish();
    void SetScene(Scene* newScene);
    std::unique_ptr<SceneObject> Detach();
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    void MarkMoved();
    void Locate() const;

    Scene* scene = nullptr;
    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;
    bool activeSelf = true;
    bool active = false;
    bool beingBuilt = false;  // nothing wakes before the whole template stands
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
