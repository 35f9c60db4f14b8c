#include "app/ErrorPlaces.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/core/demangle.hpp>
#include <boost/regex.hpp>
#include <fmt/ranges.h>
#include <iterator>
#include <map>
#include <vector>

#include "engine/scene/ComponentType.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Touch.h"
#include "game/GamePopups.h"

namespace brisklane {

using namespace engine;

namespace {

// The elements of all objects that the game has built, by path. They contain the components, but no other objects.
std::map<std::string, Markup> builtObjects;

void Remember(const SceneObject& object, const Markup& element) {
    Markup& own = builtObjects[object.Path()];
    own = {element.name, element.attributes, {}, element.file, element.line};
    std::ranges::copy_if(element.children, std::back_inserter(own.children),
                         [](const Markup& child) { return child.name != "object"; });
}

// Returns the last object that the message names by its path, or by a part of it as in "tap Areas/Build". If the object
// was created by code, returns the nearest one above it. Returns `nullptr` if there is none.
const Markup* FindObject(const std::string& message) {
    const std::size_t slash = message.rfind('/');
    if (slash == message.npos) return nullptr;
    const std::size_t start = message.find_last_of(" \"", slash) + 1, end = message.find_first_of(" ,:\"", slash);
    std::string path = message.substr(start, end - start);
    if (path.ends_with('/')) path.pop_back();  // "Screens/Shop/" is everything below "Screens/Shop"
    for (; path.find('/') != path.npos; path.resize(path.rfind('/'))) {
        const auto found =
            std::ranges::find_if(builtObjects, [&path](const auto& object) { return IsNamed(object.first, path); });
        if (found != builtObjects.end()) return &found->second;
    }
    return nullptr;
}

// Returns the references of this type that the element of a component leaves out.
std::vector<std::string_view> MissingReferences(const Markup& element, const std::string& type) {
    std::vector<std::string_view> names;
    if (const ComponentType* component = ComponentType::Find(element.name))
        for (const FieldType& field : component->fields)
            if (boost::core::demangle(field.type.name()).find("WeakRef<" + type + ">") != std::string::npos &&
                !element.Find(field.name) && std::ranges::count(element.children, field.name, &Markup::name) == 0)
                names.push_back(field.name);
    return names;
}

}  // namespace

void ErrorPlaces::Record() { onObjectBuilt = Remember; }

std::string ErrorPlaces::Locate(const std::string& message, std::string popup) {
    if (message.find(".xml:") != message.npos) return message;
    std::vector<std::string> words;
    boost::split(words, message, boost::is_any_of(" :\""));
    const auto named = std::ranges::find_first_of(words, PopupNames());
    if (named != words.end()) popup = *named;  // may have opened by itself
    const auto root = ReadMarkup(fmt::format("templates/popups/{}.xml", popup));
    const Markup* object = FindObject(message);

    static const boost::regex neverSet("a (\\S+) was used that no longer exists or was never set");
    boost::smatch parts;
    if (const Markup* owner = object ? object : root.get(); owner && boost::regex_search(message, parts, neverSet))
        for (const Markup& component : owner->children)
            if (const auto names = MissingReferences(component, parts[1]); !names.empty())
                return MarkupError(component,
                                   fmt::format("{}; <{}> lacks {}", message, component.name, fmt::join(names, ", ")))
                    .what();

    if (!object && named != words.end()) object = root.get();
    if (!object) return popup.empty() ? message : popup + ": " + message;
    const std::string* base = object->Find("template");
    return MarkupError(*object, base ? fmt::format("{}; see also templates/{}.xml", message, *base) : message).what();
}

}  // namespace brisklane
