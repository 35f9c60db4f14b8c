#pragma once

#include <chrono>
#include <mutex>
#include <optional>

namespace brisklane {

// Runs while it is told to, and remembers for how long. Any thread.
class Stopwatch {
public:
    void Start();
    void Stop();
    void Restart();  // from zero
    void Reset();    // stopped, at zero
    std::chrono::milliseconds Elapsed() const;

private:
    std::chrono::milliseconds Running() const;
    mutable std::mutex lock;
    std::chrono::milliseconds before{0};
    std::optional<std::chrono::milliseconds> started;
};

}  // namespace brisklane
