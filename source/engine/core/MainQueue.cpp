#include "engine/core/MainQueue.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

struct Queue {
    std::mutex lock;
    std::condition_variable posted;
    std::vector<std::function<void()>> work;
    int outside = 0;
};

Queue& TheQueue() {
    static Queue& queue = *new Queue;  // workers may post until the very end
    return queue;
}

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
        due.swap(queue.work);
    }
    for (auto& work : due) {
        Guarded("main queue", [&work] { work(); });
        work = nullptr;  // what it held goes now, in order
    }
}

void MainQueue::Clear() {
    Queue& queue = TheQueue();
    std::vector<std::function<void()>> dropped;
    std::lock_guard guard(queue.lock);
    dropped.swap(queue.work);
}

MainQueue::OutsideWork::OutsideWork() {
    Queue& queue = TheQueue();
    std::lock_guard guard(queue.lock);
    ++queue.outside;
}

MainQueue::OutsideWork::~OutsideWork() {
    Queue& queue = TheQueue();
    {
        std::lock_guard guard(queue.lock);
        --queue.outside;
    }
    queue.posted.notify_one();
}

void MainQueue::WaitForOutsideWork(std::chrono::milliseconds longest) {
    Queue& queue = TheQueue();
    std::unique_lock guard(queue.lock);
    queue.posted.wait_for(guard, longest, [&] { return queue.outside == 0 || !queue.work.empty(); });
}

}  // namespace engine
