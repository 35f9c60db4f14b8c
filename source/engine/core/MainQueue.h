#pragma once

#include <chrono>
#include <functional>

namespace engine {

// Work for the main thread. It runs at the start of each frame, in the order in which it was posted.
class MainQueue {
public:
    static void Post(std::function<void()> work);
    static bool IsMainThread();

    // Runs the work that was posted before this call. If it posts more work, that runs in the next frame.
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
    // Waits until work is posted, but no longer than `longest`. Returns at once if no outside work is running.
    static void WaitForOutsideWork(std::chrono::milliseconds longest);
    // Waits until no outside work is running, so that the same script always produces the same frames. If work takes
    // unusually long, for example because a server doesn't reply, stops waiting after `longest`.
    static void WaitUntilQuiet(std::chrono::milliseconds longest);
};

}  // namespace engine
