#pragma once

#include <string>

namespace brisklane {

// Begins with a scene, or shows a template on its own. Any but the game's first finds what the scenes before it would
// have brought: texts, sounds, the player's state. Throws for a name that neither has.
void BeginWith(const std::string& sceneOrTemplate);

}  // namespace brisklane
