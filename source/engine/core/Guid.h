#pragma once

#include <string>

namespace engine {

// 36 lower-case characters, never the same twice. Any thread.
std::string NewGuid();

}  // namespace engine
