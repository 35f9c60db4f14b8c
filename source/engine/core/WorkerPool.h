#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Threads that wait to help the main one out within a frame. To begin and end some in each would take a part of it.
class WorkerPool {
public:
    // Runs the job for every index on all processors, this thread among them; the first failure is thrown once all have
    // stopped. Whoever comes while they are at work does it alone.
    static void ParallelFor(std::size_t count, const std::function<void(std::size_t)>& job);
};

}  // namespace engine
