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

    // Lives while others work for the game, a server say: driven time does not run ahead. See WaitForOutsideWork.
    class OutsideWork {
    public:
        OutsideWork();
        ~OutsideWork();
        OutsideWork(const OutsideWork&) = delete;
        OutsideWork& operator=(const OutsideWork&) = delete;

    private:
        const std::chrono::steady_clock::time_point begun;
    };
    // Waits until something is posted, at most `longest`; at once when no outside work is under way.
    static void WaitForOutsideWork(std::chrono::milliseconds longest);
    // Waits until no outside work is under way, so that the same script always gives the same frames. Work that takes
    // unusually long, such as asking a server that is silent, holds them up by `longest` only.
    static void WaitUntilQuiet(std::chrono::milliseconds longest);
};

}  // namespace engine
