#pragma once

#include <string>

#include "engine/core/Task.h"

namespace brisklane {

// Tools for developers: show which game data the game uses.
namespace GamedataTools {

// Returns the origin, key and experiment of the current set, followed by the names of its documents.
engine::Task<std::string> DescribeSet();
// Returns a document: the current version for "NAME", the built-in one for "NAME packaged", or the latest one on the
// server for "NAME published".
engine::Task<std::string> DescribeDocument(std::string wanted);

}  // namespace GamedataTools

}  // namespace brisklane
