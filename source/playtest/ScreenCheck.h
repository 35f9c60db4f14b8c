#pragma once

#include <string>
#include <vector>

namespace brisklane {

// Builds the object in a template without showing it. Returns all errors, with their files and lines. The texts that it
// uses must be loaded. Needs a `Sandbox`.
std::vector<std::string> CheckTemplate(const std::string& text, const std::string& name);
// Checks all scenes, templates and animations of the game.
std::vector<std::string> CheckScreens();

}  // namespace brisklane
