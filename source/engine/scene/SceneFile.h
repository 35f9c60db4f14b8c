#pragma once

#include <string>
#include <string_view>

#include "engine/core/WeakRef.h"

namespace engine {

class Scene;
class SceneObject;
struct Markup;

// Fills a scene from scenes/NAME.xml, asleep. Throws a MarkupError that names file, line and remedy.
void BuildScene(Scene& scene);

// Makes what templates/PATH.xml describes, below `parent` or at the top of the active scene. Its components have
// woken when this returns. None when the template is missing or broken, with a log line.
WeakRef<SceneObject> CreateFromTemplate(std::string_view path, SceneObject* parent = nullptr);
bool HasTemplate(std::string_view path);
// The same from markup at hand. Throws a MarkupError.
SceneObject& BuildObject(const Markup& markup, SceneObject* parent = nullptr);

// A copy of a living object beside it or below `parent`: places, children and described fields are copied, and
// references into the tree point to the copies. Listeners added while it lived are not copied.
SceneObject& CopyObject(const SceneObject& original, SceneObject* parent = nullptr);

// A template named in a scene file.
struct Template {
    std::string path;
    WeakRef<SceneObject> Create(SceneObject* parent = nullptr) const { return CreateFromTemplate(path, parent); }
    explicit operator bool() const { return !path.empty(); }
    bool operator==(const Template&) const = default;
};
void ReadText(std::string_view text, Template& value);

}  // namespace engine
