#pragma once

namespace engine {

// Game time stands still while one lives. Several may, each for a reason of its own.
class ScopedPause {
public:
    ScopedPause();
    ~ScopedPause();
    ScopedPause(const ScopedPause&) = delete;
    ScopedPause& operator=(const ScopedPause&) = delete;
};

}  // namespace engine
