#pragma once

#include <string>

namespace engine {

// Returns 36 lower-case characters, different with every call. Safe on every thread.
std::string NewGuid();

}  // namespace engine
