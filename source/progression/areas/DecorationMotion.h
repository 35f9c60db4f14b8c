// Animations and effects for parts of decorations. The clips are in content/clips/decorations.xml.
#pragma once

#include <vector>

#include "engine/motion/ClipPlayer.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// Returns the object's clip player. Adds one if there is none.
engine::ClipPlayer& PlayerOf(engine::SceneObject& object);

// Returns the parts that appear one after the other: the decoration's children, or the decoration itself if it has an
// image or no children.
std::vector<engine::WeakRef<engine::SceneObject>> PartsOf(engine::SceneObject& decoration);

// Plays an effect that covers the whole part, in front of everything below `scene`.
engine::WeakRef<engine::SceneObject> PlayEffectOn(const engine::SceneObject& part, std::string_view effect,
                                                  engine::SceneObject& scene);
int SparkCount(engine::Vec2 size);

}  // namespace brisklane
