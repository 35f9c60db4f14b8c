#pragma once

#include <chrono>
#include <mutex>
#include <optional>

namespace brisklane {

// Runs while it is told to, and remembers for how long. It stands still while the device sleeps. Any thread.
class Stopwatch {
public:
    void Start();
    void Stop();
    void Restart();  // from zero
    std::chrono::milliseconds Elapsed() const;

private:
    std::chrono::milliseconds Running() const;
    mutable std::mutex lock;
    std::chrono::milliseconds before{0};
    std::optional<std::chrono::milliseconds> started;
};

}  // namespace brisklane
