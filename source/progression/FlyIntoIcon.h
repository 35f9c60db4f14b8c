#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

class CollectBar;

// Flies what a won level brought into an event's icon, whose bar advances with each that lands. `landed` is called once
// in any case, with the last one.
void FlyIntoIcon(const engine::Sprite& picture, int count, const engine::SceneObject& start,
                 const engine::SceneObject& icon, CollectBar& bar, std::function<void()> landed);

}  // namespace brisklane
