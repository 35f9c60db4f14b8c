#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// A thread pool for parallel loops within a frame.
class WorkerPool {
public:
    // Runs the job for every index on all processors, including the calling thread. If a job throws, starts no further
    // jobs, and throws the first exception once all threads have stopped. If the pool is busy, the caller runs all jobs
    // alone.
    static void ParallelFor(std::size_t count, const std::function<void(std::size_t)>& job);
};

}  // namespace engine
