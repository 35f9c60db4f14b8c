#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The phone's upload worker: sends what analytics has collected, beside the game. Main thread.
class AnalyticsBridge {
public:
    // What it asks the game, chunk after chunk, in this order and on threads of its own.
    class FlushWhileRunningCallback {
    public:
        virtual ~FlushWhileRunningCallback() = default;
        virtual bool HasData() = 0;
        virtual std::string GetData() = 0;
        virtual std::string GetDataMd5() = 0;
        virtual void OnDataSendStarted() = 0;
        // Status 0: no answer. True when the same chunk is to be sent again.
        virtual bool OnDataSendComplete(int statusCode, const std::string& message) = 0;
    };

    struct Job {
        std::string Endpoint;
        std::string UserAgent;
        float ConnectionTimeoutInSeconds = 60;
        bool DebugEnabled = false;  // logs every failure
    };

    // Sends until HasData answers false. After a failure it waits, longer each time, and tries again.
    static void SetupWorkerForAppRunning(Job job, std::shared_ptr<FlushWhileRunningCallback> callback);
    static void StopWorkerForAppRunning();

    // For the files below the folder while the game is closed.
    static void SetupWorkerForAppClosed(const Job& job, const std::string& eventsStorageFolderPath,
                                        int maximumNumberOfChunks);
    // In place of that, for files that only the game can read: it sends them itself, as its last work.
    static void SendWhenClosed(std::function<Task<>()> send);
    // Nothing of ours outlives the game on a desktop: what that worker has to do is done now, for a moment at most. The
    // rest waits for the next start.
    static void AppHasClosed();
};

}  // namespace brisklane
