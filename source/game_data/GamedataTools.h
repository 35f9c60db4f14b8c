#pragma once

#include <string>

#include "engine/core/Task.h"

namespace brisklane {

// For developers: which set of game data is played with, and what it holds.
namespace GamedataTools {

// Where the set comes from, its key and its experiment; then the names of its documents.
engine::Task<std::string> TellSet();
// One document, "NAME": as the game has it now; "NAME packaged": as it ships with the game; "NAME published": as a new
// player would get it from the service.
engine::Task<std::string> TellDocument(std::string wanted);

}  // namespace GamedataTools

}  // namespace brisklane
