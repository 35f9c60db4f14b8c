#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/core/WeakRef.h"

namespace engine {

class Component;
class SceneObject;
struct FieldType;

using Numbers = std::array<float, 4>;

// One thing of an object that can be moved, by its name:
//   at, scale, rotation, depth, size, active    of the object itself
//   shift, turn, stretch                        the same, added to it for a while: its pose
//   alpha, color, fill, sprite …                the first component's described field of that name
//   Label.size                                  that of one component
class Property {
public:
    Property() = default;
    // None when the object has no such thing.
    Property(SceneObject& object, std::string_view name);
    // Of the object, or when it has none, of all that have it below.
    static std::vector<Property> FindAll(SceneObject& object, std::string_view name);

    explicit operator bool() const { return kind != Kind::None; }
    bool operator==(const Property&) const = default;
    // How many numbers it has; 0 for one that takes texts only.
    int Count() const;
    bool IsPose() const { return kind == Kind::Shift || kind == Kind::Turn || kind == Kind::Stretch; }
    // Where a pose adds nothing.
    Numbers Rest() const;
    // Does nothing once its object is gone.
    void Set(const Numbers& numbers) const;
    Numbers Get() const;
    // As in a scene file.
    void SetText(const std::string& text) const;

private:
    enum class Kind {
        None,
        At,
        Scale,
        Rotation,
        Depth,
        Size,
        Active,
        Shift,
        Turn,
        Stretch,
        Float,
        Int,
        Bool,
        Vec2,
        Color,
        Alpha,
        Text
    };
    bool FindField(std::string_view name, std::string_view componentType);

    Kind kind = Kind::None;
    WeakRef<SceneObject> object;
    WeakRef<Component> component;
    const FieldType* field = nullptr;
    void* place = nullptr;  // of the field
};

}  // namespace engine
