#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

struct Markup;

// The object whose fields are being read. References to other objects are set by the functions in `later`, when the
// whole tree exists.
struct FieldReading {
    SceneObject& object;
    std::vector<std::function<void()>>& later;
};

// Maps each original to its copy, while a tree is being copied.
using Copies = std::unordered_map<const WeakRefTarget*, WeakRefTarget*>;

struct FieldType {
    std::string_view name;
    // Reads the field from the text of an attribute, or from a child element if it is a list or a struct. Exactly one
    // of the two is given.
    void (*read)(Component& component, const std::string* text, const Markup* element, FieldReading& reading);
    void (*copy)(const Component& from, Component& to, const Copies& copies);
    // Returns the address of the field in this component, so that clips can animate it.
    void* (*locate)(Component& component);
    std::type_index type;
};

struct FunctionType {
    std::string_view name;
    void (*call)(Component& component, std::string_view argument);
};

// Describes a component class to scene files, buttons and clips. DESCRIBE_COMPONENT creates it, see Describe.h.
struct ComponentType {
    std::string name;
    unsigned steps;
    std::unique_ptr<Component> (*make)();
    std::vector<FieldType> fields;
    std::vector<FunctionType> functions;

    static void Register(std::type_index type, ComponentType description);
    static const ComponentType* Find(std::string_view name);
    static const ComponentType* Of(const Component& component);
    static std::vector<std::string_view> Names();

    const FieldType* FindField(std::string_view field) const;
    const FunctionType* FindFunction(std::string_view function) const;
};

// A function call in a scene file or clip: "OnPlayClicked", "OnTab(2)" or, for another object, "Frame/Tabs.OnTab(2)".
// Without a path, it calls the nearest component that has this function, on the object itself or above it.
class NamedCall {
public:
    NamedCall() = default;
    explicit NamedCall(std::string text);
    bool IsEmpty() const { return function.empty(); }
    const std::string& Text() const { return text; }
    // True if any component class has the function.
    bool IsKnown() const;
    // Returns false and logs a warning if no component has the function. `defaultArgument` is the argument if the text
    // contains none.
    bool Call(SceneObject& from, std::string_view defaultArgument = {}) const;
    // If FindTarget finds nothing, suggests a function that exists.
    std::string Suggestion(SceneObject& from) const;
    Component* FindTarget(SceneObject& from) const;

private:
    std::vector<Component*> Candidates(SceneObject& from) const;

    std::string text, path, function, argument;
};

}  // namespace engine
