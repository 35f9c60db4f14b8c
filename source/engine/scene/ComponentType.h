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

// Fields that refer to other objects are set when the whole tree stands.
struct FieldReading {
    SceneObject& object;
    std::vector<std::function<void()>>& later;
};

// Which copy stands for which original, while a tree is copied.
using Copies = std::unordered_map<const WeakRefTarget*, WeakRefTarget*>;

struct FieldType {
    std::string_view name;
    // From an attribute's text, or from child elements for lists and records; exactly one is given.
    void (*read)(Component& component, const std::string* text, const Markup* element, FieldReading& reading);
    void (*copy)(const Component& from, Component& to, const Copies& copies);
    // Where the field lies in this component, for clips that move it.
    void* (*locate)(Component& component);
    std::type_index type;
};

struct OperationType {
    std::string_view name;
    void (*call)(Component& component, std::string_view argument);
};

// What scene files, buttons and clips know of a component class. Made from its description: see Describe.h.
struct ComponentType {
    std::string name;
    unsigned steps;
    std::unique_ptr<Component> (*make)();
    std::vector<FieldType> fields;
    std::vector<OperationType> operations;

    static void Register(std::type_index type, ComponentType description);
    static const ComponentType* Find(std::string_view name);
    static const ComponentType* Of(const Component& component);
    static std::vector<std::string_view> Names();

    const FieldType* FindField(std::string_view field) const;
    const OperationType* FindOperation(std::string_view operation) const;
};

// A call that scene files and clips name: "OnPlayClicked", "OnTab(2)" or, to an object by path, "Frame/Tabs.OnTab(2)".
// It goes to the nearest component, from the object upwards, that has the operation.
class NamedCall {
public:
    NamedCall() = default;
    explicit NamedCall(std::string text);
    bool IsEmpty() const { return operation.empty(); }
    const std::string& Text() const { return text; }
    // False, with a log line, when nobody has the operation. `given` is its argument when the text has none.
    bool Call(SceneObject& from, std::string_view given = {}) const;
    // What would have been right, when it reaches nobody.
    std::string Suggestion(SceneObject& from) const;
    // Whom it would reach; none when nobody.
    Component* FindTarget(SceneObject& from) const;

private:
    std::vector<Component*> Candidates(SceneObject& from) const;

    std::string text, path, operation, argument;
};

}  // namespace engine
