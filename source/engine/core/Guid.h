#pragma once

#include <string>

namespace engine {

// Returns 36 lower-case characters, different with every call. Safe on every thread.
std::string NewGuid();

// Returns 64 random hexadecimal digits that nobody can guess. Safe on every thread.
std::string NewSecret();

}  // namespace engine
