#pragma once

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

// Runs the job for every index on all processors; the first failure is thrown once all have stopped.
template <class Job>
void InParallel(std::size_t count, const Job& job) {
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex guard;
    std::vector<std::jthread> workers(std::min<std::size_t>(count, std::max(1u, std::thread::hardware_concurrency())));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            try {
                for (std::size_t i = next++; i < count; i = next++) job(i);
            } catch (...) {
                const std::lock_guard lock(guard);
                if (!failure) failure = std::current_exception();
                next = count;
            }
        });
    }
    workers.clear();
    if (failure) std::rethrow_exception(failure);
}
