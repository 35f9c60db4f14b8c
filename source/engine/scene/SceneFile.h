#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/WeakRef.h"

namespace engine {

class Scene;
class SceneObject;
struct Markup;

// Creates the objects of a scene from scenes/NAME.xml, without waking them. Throws FormatException if the file is
// missing, or a MarkupError that names the file, the line and a remedy.
void BuildScene(Scene& scene);

// Creates the object in templates/PATH.xml, below `parent` or at the top of the active scene. Its components are awake
// when this returns. If the template is missing or invalid, logs the reason and returns null.
WeakRef<SceneObject> CreateFromTemplate(std::string_view path, SceneObject* parent = nullptr);
bool HasTemplate(std::string_view path);
// Like CreateFromTemplate, but takes markup instead of a file. Throws MarkupError.
SceneObject& BuildObject(const Markup& markup, SceneObject* parent = nullptr);

// Called with each object that is built from a content file, and its element, which includes its templates. Tools can
// use this to find the file behind an error.
inline std::function<void(const SceneObject& object, const Markup& element)> onObjectBuilt;

// Copies an object with its positions, children and described fields. The copy is next to the original or below
// `parent`. References to objects in the tree point to their copies. Listeners that were added at run time are not
// copied.
SceneObject& CopyObject(const SceneObject& original, SceneObject* parent = nullptr);

// The path of a template, as a field in scene files.
struct Template {
    std::string path;
    WeakRef<SceneObject> Create(SceneObject* parent = nullptr) const { return CreateFromTemplate(path, parent); }
    explicit operator bool() const { return !path.empty(); }
    bool operator==(const Template&) const = default;
};
void ReadText(std::string_view text, Template& value);

}  // namespace engine
