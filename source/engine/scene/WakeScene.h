#pragma once

namespace engine {

class Scene;

// Wakes the objects that BuildScene has created.
void WakeScene(const Scene& scene);

}  // namespace engine
