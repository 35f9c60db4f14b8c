#pragma once

#include <chrono>
#include <functional>

namespace engine {

// Work for the main thread, done first thing in a frame, first in first out.
class MainQueue {
public:
    static void Post(std::function<void()> work);
    static bool IsMainThread();

    // Runs what was posted before the call; what that posts comes in the next frame.
    static void Run();
    // Forgets everything: the process is about to end or, in tests, to begin anew.
    static void Clear();

    // While some is under way, driven time does not run ahead of it: see WaitForOutsideWork.
    class OutsideWork {
    public:
        OutsideWork();
        ~OutsideWork();
        OutsideWork(const OutsideWork&) = delete;
        OutsideWork& operator=(const OutsideWork&) = delete;
    };
    // Waits until something is posted, at most `longest`; at once when no outside work is under way.
    static void WaitForOutsideWork(std::chrono::milliseconds longest);
};

}  // namespace engine
