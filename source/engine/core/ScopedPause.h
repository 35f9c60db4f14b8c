#pragma once

namespace engine {

// Stops game time while it lives. There may be several at the same time.
class ScopedPause {
public:
    ScopedPause();
    ~ScopedPause();
    ScopedPause(const ScopedPause&) = delete;
    ScopedPause& operator=(const ScopedPause&) = delete;
};

}  // namespace engine
