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

// A property of an object that can be animated, by name:
//   at, scale, rotation, depth, size, active    properties of the object itself
//   shift, turn, stretch                        its pose, which is temporarily added to them
//   alpha, color, fill, sprite …                the field of the first component that has it
//   Label.size                                  the field of a certain component
class Property {
public:
    Property() = default;
    // Empty if the object has no such property.
    Property(SceneObject& object, std::string_view name);
    // Returns the property of this object. If it doesn't have one, returns those of the objects below it.
    static std::vector<Property> FindAll(SceneObject& object, std::string_view name);

    explicit operator bool() const { return kind != Kind::None; }
    bool operator==(const Property&) const = default;
    // How many numbers the property has, or 0 if it only takes texts.
    int Count() const;
    bool IsPose() const { return kind == Kind::Shift || kind == Kind::Turn || kind == Kind::Stretch; }
    // The value at which a pose has no effect.
    Numbers NeutralValue() const;
    // Does nothing if the object has been destroyed.
    void Set(const Numbers& numbers) const;
    Numbers Get() const;
    // Takes a text as in a scene file.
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
    void* place = nullptr;
};

}  // namespace engine
