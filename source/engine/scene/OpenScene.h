#pragma once

namespace engine {

class Scene;

// Wakes what BuildScene has put there.
void OpenScene(const Scene& scene);

}  // namespace engine
