// How the parts of decorations move and shine. The motions are the clips of content/clips/decorations.xml.
#pragma once

#include <vector>

#include "engine/motion/ClipPlayer.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// The object's player; added where there is none.
engine::ClipPlayer& PlayerOf(engine::SceneObject& object);

// What of it appears one after the other: its children, or itself when it has none.
std::vector<engine::WeakRef<engine::SceneObject>> PartsOf(engine::SceneObject& decoration);

// An effect of this template all over a part, in front of everything below `scene`.
engine::WeakRef<engine::SceneObject> ShineOn(const engine::SceneObject& part, std::string_view effect,
                                             engine::SceneObject& scene);
// How many sparks suit a picture of this size.
int SparksFor(engine::Vec2 size);

}  // namespace brisklane
