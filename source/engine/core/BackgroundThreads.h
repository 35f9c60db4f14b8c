#pragma once

#include <functional>
#include <stop_token>

namespace engine {

// Threads that run until the process exits. They are then stopped and joined, one kind after the other, before anything
// that they use is destroyed.
class BackgroundThreads {
public:
    // In the order in which they are stopped.
    enum Kind {
        Workers,  // may still send requests and write files
        Network,
        Disk,
    };
    // Returns false if the system can't start another thread, or if threads of this kind have already been stopped. The
    // caller must then do without it.
    [[nodiscard]] static bool Begin(Kind kind, std::function<void(std::stop_token)> run);
};

}  // namespace engine
