#pragma once

#include <chrono>
#include <mutex>
#include <optional>

namespace brisklane {

// Measures how long it has been running in total. Stands still while the device sleeps. Can be used from any thread.
class Stopwatch {
public:
    void Start();
    void Stop();
    void Restart();
    std::chrono::milliseconds Elapsed() const;

private:
    std::chrono::milliseconds CurrentRun() const;
    mutable std::mutex lock;
    std::chrono::milliseconds earlierRuns{0};
    std::optional<std::chrono::milliseconds> started;
};

}  // namespace brisklane
