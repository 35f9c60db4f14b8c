/*
 * Keeps the table of component classes and carries out function calls that are written as text.
 * Register fills one registry, which is searched by name when a text names a class, and by type
 * when a component is at hand. A NamedCall splits its text once, in the constructor. FindTarget
 * and Suggestion then go through the same candidates, and Call runs the function on the target
 * that was found.
 */
#include "engine/scene/ComponentType.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// `byType` points into `byName`. That works because entries of a std::map stay in place when
// others are added.
struct Registry {
    std::map<std::string, ComponentType, std::less<>> byName;
    std::unordered_map<std::type_index, const ComponentType*> byType;
};
Registry& TheRegistry() {
    // Created at first use, because classes register while static objects are initialised, and the
    // order of that between source files is not fixed.
    static Registry registry;
    return registry;
}

}  // namespace

void ComponentType::Register(std::type_index type, ComponentType description) {
    Registry& registry = TheRegistry();
    const auto [place, isNew] = registry.byName.emplace(description.name, std::move(description));
    if (!isNew) LogError("Two component classes have the name {}", place->first);
    registry.byType[type] = &place->second;
}

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = TheRegistry().byName.find(name);
    return found == TheRegistry().byName.end() ? nullptr : &found->second;
}

const ComponentType* ComponentType::Of(const Component& component) {
    // Component has virtual functions, so typeid gives the actual class of the object, not
    // Component.
    const auto found = TheRegistry().byType.find(typeid(component));
    return found == TheRegistry().byType.end() ? nullptr : found->second;
}

std::vector<std::string_view> ComponentType::Names() {
    std::vector<std::string_view> names;
    for (const auto& [name, type] : TheRegistry().byName) names.push_back(name);
    return names;
}

const FieldType* ComponentType::FindField(std::string_view field) const {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [field](const FieldType& one) { return one.name == field; });
    return found == fields.end() ? nullptr : &*found;
}

const FunctionType* ComponentType::FindFunction(std::string_view function) const {
    const auto found = std::find_if(functions.begin(), functions.end(),
                                    [function](const FunctionType& one) { return one.name == function; });
    return found == functions.end() ? nullptr : &*found;
}

NamedCall::NamedCall(std::string whole) : text(std::move(whole)) {
    const auto open = text.find('(');
    function = text.substr(0, open);
    // In "Frame/Tabs.OnTab(2)" the brackets are at 16 and 18, so the argument is the 18 - 16 - 1 =
    // 1 character from 17: "2".
    if (open != text.npos) argument = text.substr(open + 1, text.rfind(')') - open - 1);
    // Searches only the part before the bracket, so the dot in an argument such as 0.5 doesn't
    // count.
    if (const auto dot = function.rfind('.'); dot != function.npos) {
        path = function.substr(0, dot);
        function.erase(0, dot + 1);
    }
}

std::vector<Component*> NamedCall::Candidates(SceneObject& from) const {
    std::vector<Component*> candidates;
    // Without a path, this climbs from the object to the root, so nearer components come first.
    // With a path, only the object found there counts.
    for (SceneObject* at = path.empty() ? &from : from.Find(path); at; at = at->Parent()) {
        // Classes without a description are left out, so callers can use the result of Of without
        // checking for null.
        for (const auto& component : at->Components())
            if (component->Exists() && ComponentType::Of(*component)) candidates.push_back(component.get());
        if (!path.empty()) break;
    }
    return candidates;
}

Component* NamedCall::FindTarget(SceneObject& from) const {
    for (Component* candidate : Candidates(from))
        if (ComponentType::Of(*candidate)->FindFunction(function)) return candidate;
    return nullptr;
}

bool NamedCall::IsKnown() const {
    return std::ranges::any_of(TheRegistry().byName,
                               [this](const auto& one) { return one.second.FindFunction(function); });
}

std::string NamedCall::Suggestion(SceneObject& from) const {
    std::vector<std::string_view> names;
    for (const Component* candidate : Candidates(from))
        for (const FunctionType& one : ComponentType::Of(*candidate)->functions) names.push_back(one.name);
    if (names.empty())  // a template may call functions of the object that uses it
        for (const auto& [component, type] : TheRegistry().byName)
            for (const FunctionType& one : type.functions) names.push_back(one.name);
    return Suggest(function, names);
}

bool NamedCall::Call(SceneObject& from, std::string_view defaultArgument) const {
    Component* target = FindTarget(from);
    if (!target) {
        LogWarning("No component on {} or above it has the function \"{}\"", from.Path(), text);
        return false;
    }
    try {
        // Empty brackets, as in "OnTab()", also take the default argument.
        ComponentType::Of(*target)->FindFunction(function)->call(*target,
                                                                 argument.empty() ? defaultArgument : argument);
    } catch (...) {
        // The result is still true, because it tells whether a function was found, not whether it
        // succeeded.
        LogCurrentException(text);
    }
    return true;
}

}  // namespace engine
