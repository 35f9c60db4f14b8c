/*
 * Builds trees of scene objects from markup or from other objects. Markup is expanded first:
 * Expand puts each template, which ReadTemplate caches in `known`, beneath the changes of the
 * element that uses it. SceneBuilder then works in phases: it places objects and attaches
 * components, runs the setters that had to wait in `later`, and at last opens the root. Copying
 * has the same shape, with a map from originals to copies in place of the waiting setters.
 * BuildScene stops before the opening, which WakeScene does; the other ways to create objects do
 * it at once.
 */
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/core/WarningCollector.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ParseLocation.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/WakeScene.h"

namespace engine {
namespace {

bool IsObject(const Markup& markup) { return markup.name == "object"; }

// Applies changes to a template. Attributes are replaced. Components of the same type and objects with the same name
// are merged. Everything else is added.
Markup Merge(Markup base, const Markup& over) {
    for (const auto& [name, value] : over.attributes) {
        const auto same = std::ranges::find(base.attributes, name, &std::pair<std::string, std::string>::first);
        if (same == base.attributes.end())
            base.attributes.emplace_back(name, value);
        else
            same->second = value;
    }
    // Only children that came with the base can match. Two new components of one type in `over`
    // are therefore both added, instead of the second merging into the first.
    const std::ptrdiff_t own = std::ssize(base.children);
    for (const Markup& child : over.children) {
        const std::string* name = child.Find("name");
        const auto end = base.children.begin() + own;
        const auto same = std::find_if(base.children.begin(), end, [&](const Markup& one) {
            if (one.name != child.name) return false;
            if (!IsObject(child)) return true;
            const std::string* its = one.Find("name");
            // Objects without a name are never merged, even if both lack one.
            return name && its && *name == *its;
        });
        if (same == end)
            base.children.push_back(child);
        else
            *same = Merge(std::move(*same), child);
    }
    // Errors about a merged element point to the place that uses the template. Children taken over
    // unchanged keep their position in the template's file.
    base.file = over.file;
    base.line = over.line;
    return base;
}

std::shared_ptr<const Markup> ReadTemplate(std::string_view path);

// Inserts all templates that the markup uses.
Markup Expand(Markup markup) {
    // Nested objects are expanded before the merge. The template arrives already expanded, so the
    // result needs no second pass.
    for (Markup& child : markup.children)
        if (IsObject(child)) child = Expand(std::move(child));
    if (const std::string* path = markup.Find("template")) {
        const auto base = ReadTemplate(*path);
        if (!base) throw MarkupError(markup, "can't find templates/" + *path + ".xml");
        // The markup's own values win over the template's. Merge works on a copy, because the
        // cached template is shared.
        markup = Merge(*base, markup);
    }
    return markup;
}

// The templates that have been read. The value is `nullptr` while a template is being read.
std::map<std::string, std::shared_ptr<const Markup>, std::less<>> known;
// Entries with `nullptr` must stay: ReadTemplate holds an iterator to each while it expands that
// template, and they are what reveals a cycle.
const OnLowMemory forgetTemplates([](Purgeable what) {
    if (what == Purgeable::Cached) std::erase_if(known, [](const auto& one) { return one.second != nullptr; });
});

std::shared_ptr<const Markup> ReadTemplate(std::string_view path) {
    if (const auto found = known.find(path); found != known.end()) {
        // If A uses B and B uses A, the second request for A finds the empty entry that the first
        // one left.
        if (!found->second) throw FormatException("the template " + std::string(path) + " uses itself");
        return found->second;
    }
    const auto read = ReadMarkup("templates/" + std::string(path) + ".xml");
    if (!read) return nullptr;
    // Entered before Expand, which may call this function again. Iterators of a std::map survive
    // such insertions, so `place` stays valid.
    const auto place = known.emplace(path, nullptr).first;
    try {
        place->second = std::make_shared<const Markup>(Expand(*read));
    } catch (...) {
        // Otherwise the empty entry would stay, and the next use would be blamed on a cycle.
        known.erase(place);
        throw;
    }
    return place->second;
}

// Reads the anchors: "top left", "bottom wide", "stretch" and so on, or four numbers.
void ReadAnchor(std::string_view text, AnchoredRect& rect) {
    if (!text.empty() && (std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) {
        const std::vector<float> numbers = ReadNumbers(text);
        if (numbers.size() != 4) throw FormatException("expected four numbers");
        rect.anchorMin = {numbers[0], numbers[1]};
        rect.anchorMax = {numbers[2], numbers[3]};
        return;
    }
    // A word sets only its own axis and leaves the other as it was, so later words win: "stretch
    // top" gives min (0, 1) and max (1, 1). "center" changes nothing.
    while (!text.empty()) {
        const auto end = std::min(text.find(' '), text.size());
        const std::string_view word = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (word == "left")
            rect.anchorMin.x = rect.anchorMax.x = 0;
        else if (word == "right")
            rect.anchorMin.x = rect.anchorMax.x = 1;
        else if (word == "bottom")
            rect.anchorMin.y = rect.anchorMax.y = 0;
        else if (word == "top")
            rect.anchorMin.y = rect.anchorMax.y = 1;
        else if (word == "wide")
            rect.anchorMin.x = 0, rect.anchorMax.x = 1;
        else if (word == "high")
            rect.anchorMin.y = 0, rect.anchorMax.y = 1;
        else if (word == "stretch")
            rect.anchorMin = {0, 0}, rect.anchorMax = {1, 1};
        else if (word != "center")
            throw FormatException(
                "no anchor \"" + std::string(word) + "\"; " +
                Suggest(word, {"left", "right", "top", "bottom", "center", "wide", "high", "stretch"}));
    }
}

}  // namespace

// Creates a tree of objects, and wakes them only when everything in the tree is set.
class SceneBuilder {
public:
    SceneObject& Build(const Markup& markup, SceneObject* parent, Scene* scene) {
        SceneObject& root = Place(markup, parent, scene);
        Finish(root);
        return root;
    }

    // Places all roots before any setter runs, so that setters meet the complete scene. The roots
    // share `later`, so the first SetReferences runs what all of them have queued. Nothing is
    // opened here.
    void BuildAll(const Markup& markup, Scene& scene) {
        std::vector<WeakRef<SceneObject>> roots;
        for (const Markup& child : markup.children) roots.emplace_back(&Place(Expand(child), nullptr, &scene));
        for (const WeakRef<SceneObject>& root : roots) SetReferences(*root);
    }

    // The last step for a tree. Place and CopyTree leave the flag set on the root alone, so
    // clearing it there is enough.
    static void Open(SceneObject& root) {
        root.beingBuilt = false;
        root.RefreshActive();
    }

    SceneObject& Copy(const SceneObject& original, SceneObject* parent) {
        Copies copies;
        SceneObject& copy = CopyTree(original, parent, copies, true);
        // Needs the complete map from CopyTree, since a field may refer to an object or component
        // anywhere in the tree.
        CopyFields(original, copy, copies);
        Open(copy);
        return copy;
    }

private:
    SceneObject& New(std::string_view name, SceneObject* parent, Scene* scene) {
        SceneObject& object = SceneObject::Place(name, parent, scene);
        object.beingBuilt = true;
        return object;
    }

    SceneObject& Place(const Markup& markup, SceneObject* parent, Scene* scene) {
        if (!IsObject(markup)) throw MarkupError(markup, "expected an <object>, not <" + markup.name + ">");
        SceneObject& object = New({}, parent, scene);
        try {
            Fill(object, markup);
        } catch (...) {
            // Only the outermost call destroys. Inside a tree the parent is still being built, and
            // its own Place catches the same exception.
            if (!parent || !parent->beingBuilt) object.Destroy();
            throw;
        }
        // With a root, a child and a grandchild, each is marked while it is filled. So the
        // grandchild and then the child see a marked parent and end with false, while the root
        // keeps true until Open.
        object.beingBuilt = !parent || !parent->beingBuilt;
        if (onObjectBuilt) onObjectBuilt(object, markup);
        return object;
    }

    void Fill(SceneObject& object, const Markup& markup) {
        for (const auto& [name, value] : markup.attributes) {
            try {
                SetAttribute(object, name, value);
            } catch (const FormatException& error) {
                throw MarkupError(markup, name + ": " + error.what());
            }
        }
        for (const Markup& child : markup.children) {
            if (IsObject(child))
                Place(child, &object, nullptr);
            else
                AddDescribed(object, child);
        }
    }

    static void SetAttribute(SceneObject& object, const std::string& name, const std::string& value) {
        const auto read = [&value]<class T>(T kind) {
            ReadText(value, kind);
            return kind;
        };
        // The first layout attribute gives the object a rect, which starts at the position read so
        // far. So at="0 -40" leads to the same rect.at of (0, -40), whether it comes before or
        // after size="100 50".
        AnchoredRect rect = object.rect.value_or(AnchoredRect{.at = object.position});
        if (name == "name")
            object.name = value;
        else if (name == "tag")
            object.tag = value;
        else if (name == "active")
            object.activeSelf = read(true);
        else if (name == "at") {
            const std::vector<float> place = ReadNumbers(value);
            if (place.size() != 2) throw FormatException("expected two numbers, such as \"0 -40\"");
            if (object.rect)
                rect.at = {place[0], place[1]}, object.rect = rect;
            else
                object.position = {place[0], place[1]};
        } else if (name == "scale")
            object.scale = read(Vec2{});
        else if (name == "rotation")
            object.rotation = read(0.0f);
        else if (name == "depth")
            object.depth = read(0.0f);
        else if (name == "size")
            rect.size = read(Vec2{}), object.rect = rect;
        else if (name == "pivot")
            rect.pivot = read(Vec2{}), object.rect = rect;
        else if (name == "anchor" || name == "rect")
            ReadAnchor(value, rect), object.rect = rect;
        else if (name != "template")  // already inserted
            throw FormatException("an object has no such field; " +
                                  Suggest(name, {"name", "tag", "active", "at", "scale", "rotation", "depth", "size",
                                                 "pivot", "anchor", "rect", "template"}));
    }

    void AddDescribed(SceneObject& object, const Markup& markup) {
        const ComponentType* type = ComponentType::Find(markup.name);
        if (!type)
            throw MarkupError(markup,
                              "no component \"" + markup.name + "\"; " + Suggest(markup.name, ComponentType::Names()));
        auto made = type->make();
        Component& component = *made;
        object.Attach(std::move(made), type->steps);

        // Reads one field from an attribute or from a child element: either `text` or `element` is
        // null, and an element supplies the more exact position.
        const auto set = [&](const std::string& name, const std::string* text, const Markup* element) {
            const FieldType* field = type->FindField(name);
            const Markup& at = element ? *element : markup;
            if (!field) {
                std::vector<std::string_view> names;
                for (const FieldType& one : type->fields) names.push_back(one.name);
                throw MarkupError(at, markup.name + " has no field \"" + name + "\"; " + Suggest(name, names));
            }
            const ParseLocation place(at);
            try {
                // The reader may add setters to `later`. Those from this index on belong to this
                // field and are wrapped below. They copy only the file and line, since the markup
                // may be gone when they run: BuildAll passes a temporary to Place.
                const std::size_t before = later.size();
                FieldReading reading{object, later};
                field->read(component, text, element, reading);
                // References are set later. If that fails, the error must still name the position in the file.
                for (std::size_t index = before; index < later.size(); ++index)
                    later[index] = [set = std::move(later[index]), at = Markup{{}, {}, {}, at.file, at.line}, name] {
                        try {
                            set();
                        } catch (const FormatException& error) {
                            throw MarkupError(at, name + ": " + error.what());
                        }
                    };
            } catch (const FormatException& error) {
                throw MarkupError(at, name + ": " + error.what());
            }
            // The function may belong to a component that is attached later in the build, so the
            // check waits too. It keeps a pointer into the component, which must still exist when
            // `later` runs.
            if (field->type == typeid(NamedCall))
                later.push_back([&object, call = static_cast<const NamedCall*>(field->locate(component)),
                                 at = Markup{{}, {}, {}, at.file, at.line},
                                 name] { CheckCall(object, *call, at, name); });
        };
        for (const auto& [name, value] : markup.attributes) set(name, &value, nullptr);
        for (const Markup& child : markup.children) set(child.name, nullptr, &child);
    }

    // Only logs an error, because a component with this function may be added later. While somebody is validating
    // templates, any component will do, because a template may call functions of the object that uses it.
    static void CheckCall(SceneObject& object, const NamedCall& call, const Markup& at, const std::string& field) {
        if (call.IsEmpty() || call.FindTarget(object)) return;
        if (WarningCollector::IsActive() && call.IsKnown()) return;
        LogError("{}", MarkupError(at, fmt::format("{}: no component here or above has the function \"{}\"; {}", field,
                                                   call.Text(), call.Suggestion(object)))
                           .what());
    }

    void SetReferences(SceneObject& root) {
        try {
            // `later` is emptied before the loop, so that a setter that adds to it doesn't change
            // the vector being walked, and nothing is left over after an exception.
            for (const auto& set : std::exchange(later, {})) set();
        } catch (...) {
            root.Destroy();
            throw;
        }
    }
    // References come first, because components wake in Open and may use them.
    void Finish(SceneObject& root) {
        SetReferences(root);
        Open(root);
    }

    SceneObject& CopyTree(const SceneObject& original, SceneObject* parent, Copies& copies, bool isRoot) {
        SceneObject& copy = New(original.name, parent, original.scene);
        copy.beingBuilt = isRoot;
        copy.tag = original.tag;
        copy.activeSelf = original.activeSelf;
        copy.position = original.position;
        copy.scale = original.scale;
        copy.rotation = original.rotation;
        copy.depth = original.depth;
        copy.rect = original.rect;
        copies[&original] = &copy;
        for (const auto& component : original.components) {
            const ComponentType* type = ComponentType::Of(*component);
            // Components that have no described type or no longer exist get no entry in the map,
            // which is how CopyFields knows to skip them.
            if (!type || !component->Exists()) continue;
            auto made = type->make();
            made->enabled = component->enabled;
            copies[component.get()] = made.get();
            copy.Attach(std::move(made), type->steps);
        }
        // The copy may itself be a child of the original. Copy only the children that existed before.
        const std::size_t count = original.children.size() - (parent == &original);
        for (std::size_t index = 0; index < count; ++index) CopyTree(*original.children[index], &copy, copies, false);
        return copy;
    }

    static void CopyFields(const SceneObject& original, const SceneObject& copy, const Copies& copies) {
        for (const auto& component : original.components) {
            const auto made = copies.find(component.get());
            if (made == copies.end()) continue;
            for (const FieldType& field : ComponentType::Of(*component)->fields)
                field.copy(*component, static_cast<Component&>(*made->second), copies);
        }
        // Pairs children by index, as CopyTree copied them in order. The copy's count is the
        // limit, because the original may have the copy itself as an extra last child.
        for (std::size_t index = 0; index < copy.children.size(); ++index)
            CopyFields(*original.children[index], *copy.children[index], copies);
    }

    // Setters and call checks that need the whole tree, in the order in which they were read.
    std::vector<std::function<void()>> later;
};

void BuildScene(Scene& scene) {
    const auto markup = ReadMarkup("scenes/" + scene.name + ".xml");
    if (!markup) throw FormatException("can't find scenes/" + scene.name + ".xml");
    // Only the children of the root element are used; its own name and attributes are not looked
    // at.
    SceneBuilder().BuildAll(*markup, scene);
}

void WakeScene(const Scene& scene) {
    std::vector<WeakRef<SceneObject>> roots;
    for (const auto& root : scene.Roots()) roots.emplace_back(root.get());
    // An object that wakes may destroy another one.
    for (const WeakRef<SceneObject>& root : roots)
        if (root) SceneBuilder::Open(*root);
}

bool HasTemplate(std::string_view path) { return Content::Exists("templates/" + std::string(path) + ".xml"); }

WeakRef<SceneObject> CreateFromTemplate(std::string_view path, SceneObject* parent) {
    try {
        // Holding the shared pointer keeps the markup alive during the build, even if low memory
        // empties the cache. The active scene matters only without a parent.
        if (const auto markup = ReadTemplate(path))
            return &SceneBuilder().Build(*markup, parent, parent ? nullptr : Scenes::Active().Get());
        LogWarning("There is no template \"{}\"", path);
    } catch (const std::exception& error) {
        LogError("The template \"{}\" can't be used: {}", path, error.what());
    }
    return nullptr;
}

SceneObject& BuildObject(const Markup& markup, SceneObject* parent) {
    return SceneBuilder().Build(Expand(markup), parent, parent ? nullptr : Scenes::Active().Get());
}

SceneObject& CopyObject(const SceneObject& original, SceneObject* parent) {
    // Without a parent the copy goes below the original's own parent. If `parent` is the original
    // itself, CopyTree leaves the new copy out of the children it walks.
    return SceneBuilder().Copy(original, parent ? parent : original.Parent());
}

void ReadText(std::string_view text, Template& value) {
    // A wrong path thus fails while the text is read, and not at the first Create. The template's
    // content is not parsed yet.
    if (!HasTemplate(text)) throw FormatException("can't find templates/" + std::string(text) + ".xml");
    value.path = text;
}

}  // namespace engine
