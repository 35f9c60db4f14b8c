#pragma once

#include <chrono>
#include <functional>

namespace engine {

// Work for the main thread. It runs at the start of each frame, in the order in which it was posted.
class MainQueue {
public:
    static void Post(std::function<void()> work);
    static bool IsMainThread();

    // Work that is posted during this call runs in the next frame.
    static void Run();
    static void Clear();

    // Marks work outside the main thread that the game waits for, such as a request to a server. While it lives, manual
    // time doesn't run ahead. See WaitForOutsideWork.
    class OutsideWork {
    public:
        OutsideWork();
        ~OutsideWork();
        OutsideWork(const OutsideWork&) = delete;
        OutsideWork& operator=(const OutsideWork&) = delete;

    private:
        const std::chrono::steady_clock::time_point begun;
    };
    // Waits until work is posted or all outside work has ended, but no longer than `timeout`.
    static void WaitForOutsideWork(std::chrono::milliseconds timeout);
    // Waits until all outside work has ended, so that the same script always produces the same frames. Gives up after
    // `timeout`, but not before the newest work has had two seconds.
    static void WaitUntilIdle(std::chrono::milliseconds timeout);
};

}  // namespace engine
