#pragma once

#include <functional>
#include <stop_token>

namespace engine {

// Threads that work beside the frames for as long as the process lives. Whichever way it ends, they end before anything
// that they use, kind by kind: each is told to stop, brings what it has begun to an end, and is waited for.
class BackgroundThreads {
public:
    // In the order in which they end.
    enum Kind {
        Workers,  // may still ask the network, and write files
        Network,
        Disk,
    };
    // Returns false if the system has no thread left. The caller must then do without it.
    [[nodiscard]] static bool Begin(Kind kind, std::function<void(std::stop_token)> run);
};

}  // namespace engine
