#pragma once

#include <string>

namespace brisklane {

// Starts with a scene, or shows a single template. Unless the scene is the game's first one, loads what earlier scenes
// would have loaded: texts, sounds and the player's data. Throws if there is no such scene or template.
void OpenFirstScene(const std::string& sceneOrTemplate);

}  // namespace brisklane
