#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// Flies what a won level brought into an event's icon. `landed` is called once in any case, with the last one.
void FlyIntoIcon(const engine::Sprite& picture, int count, const engine::SceneObject& start,
                 const engine::SceneObject& icon, std::function<void()> landed);

}  // namespace brisklane
