#pragma once

#include <functional>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// Flies what a won level brought from the Play button into an event's icon. `landed` is called once, with the last one;
// never when the home screen is left meanwhile.
void FlyIntoIcon(const engine::Sprite& picture, int count, engine::SceneObject& icon, std::function<void()> landed);

}  // namespace brisklane
