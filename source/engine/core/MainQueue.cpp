/*
 * Hands functions from other threads to the main thread and keeps track of work still under way
 * outside it. One mutex guards both the posted functions and the start times of outside work.
 * Posting a function and ending outside work signal the same condition variable, on which the two
 * waiting methods sleep.
 */
#include "engine/core/MainQueue.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <set>
#include <thread>
#include <vector>

#include "engine/core/Log.h"

namespace engine {

using std::chrono::steady_clock;

namespace {

struct Queue {
    std::mutex lock;
    std::condition_variable posted;
    std::vector<std::function<void()>> work;
    std::multiset<steady_clock::time_point> outside;  // when each began
};

Queue& TheQueue() {
    static Queue& queue = *new Queue;  // never destroyed: workers may post until the process exits
    return queue;
}

constexpr auto usualWork = std::chrono::seconds(2);
const std::thread::id mainThread = std::this_thread::get_id();

}  // namespace

void MainQueue::Post(std::function<void()> work) {
    Queue& queue = TheQueue();
    {
        std::lock_guard guard(queue.lock);
        queue.work.push_back(std::move(work));
    }
    queue.posted.notify_one();
}

bool MainQueue::IsMainThread() { return std::this_thread::get_id() == mainThread; }

void MainQueue::Run() {
    Queue& queue = TheQueue();
    std::vector<std::function<void()>> due;
    {
        std::lock_guard guard(queue.lock);
        // Takes the whole batch and frees the lock before running it, so the work may call Post
        // without a deadlock.
        due.swap(queue.work);
    }
    for (auto& work : due) {
        CatchAndLog("main queue", [&work] { work(); });
        work = nullptr;  // destroy what it captured now, in order
    }
}

void MainQueue::Clear() {
    Queue& queue = TheQueue();
    // Declared before the guard and so destroyed after it, because destroying what the work
    // captured may need the lock.
    std::vector<std::function<void()>> dropped;
    std::lock_guard guard(queue.lock);
    dropped.swap(queue.work);
}

MainQueue::OutsideWork::OutsideWork() : begun(steady_clock::now()) {
    Queue& queue = TheQueue();
    std::lock_guard guard(queue.lock);
    queue.outside.insert(begun);
}

MainQueue::OutsideWork::~OutsideWork() {
    Queue& queue = TheQueue();
    {
        std::lock_guard guard(queue.lock);
        // Erases one entry by its iterator. Erasing by value would also remove other work that
        // began at the same instant.
        queue.outside.erase(queue.outside.find(begun));
    }
    queue.posted.notify_one();
}

void MainQueue::WaitForOutsideWork(std::chrono::milliseconds timeout) {
    Queue& queue = TheQueue();
    std::unique_lock guard(queue.lock);
    queue.posted.wait_for(guard, timeout, [&] { return queue.outside.empty() || !queue.work.empty(); });
}

void MainQueue::WaitUntilIdle(std::chrono::milliseconds timeout) {
    Queue& queue = TheQueue();
    const auto from = steady_clock::now();
    std::unique_lock guard(queue.lock);
    while (!queue.outside.empty()) {
        // Worked out again after each wake-up, because newer outside work extends it. With a
        // timeout of 5 s and the newest work begun at 4 s, the wait ends at 6 s.
        const auto end = std::max(from + timeout, *queue.outside.rbegin() + usualWork);
        if (steady_clock::now() >= end) return;
        queue.posted.wait_until(guard, end);
    }
}

}  // namespace engine
