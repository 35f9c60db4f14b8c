#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

class CollectBar;

// Makes items from a completed level fly into an event's icon. The icon's bar advances with each item that lands.
// Always calls `landed` exactly once, after the last item.
void FlyIntoIcon(const engine::Sprite& picture, int count, const engine::SceneObject& start,
                 const engine::SceneObject& icon, CollectBar& bar, std::function<void()> landed);

}  // namespace brisklane
