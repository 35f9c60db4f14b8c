#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The device's upload worker, which sends analytics data in the background. Main thread only.
class AnalyticsBridge {
public:
    // The worker calls these functions for each chunk, in this order and on its own threads.
    class FlushWhileRunningCallback {
    public:
        virtual ~FlushWhileRunningCallback() = default;
        virtual bool HasData() = 0;
        virtual std::string GetData() = 0;
        virtual std::string GetDataMd5() = 0;
        virtual void OnDataSendStarted() = 0;
        // `statusCode` is 0 if there was no reply. Return true to send the same chunk again.
        virtual bool OnDataSendComplete(int statusCode, const std::string& message) = 0;
    };

    struct Job {
        std::string Endpoint;
        std::string UserAgent;
        float ConnectionTimeoutInSeconds = 60;
        bool DebugEnabled = false;  // log every failure
    };

    // Sends chunks until `HasData` returns false. Retries after failures, with growing delays.
    static void SetupWorkerForAppRunning(Job job, std::shared_ptr<FlushWhileRunningCallback> callback);
    static void StopWorkerForAppRunning();

    // Sends the files in the subfolder "raw" of `eventsStorageFolderPath` while the game is closed.
    static void SetupWorkerForAppClosed(const Job& job, const std::string& eventsStorageFolderPath,
                                        int maximumNumberOfChunks);
    // Like `SetupWorkerForAppClosed`, but the game itself sends the data when it closes. Use this for files that only
    // the game can read.
    static void SendWhenClosed(std::function<Task<>()> send);
    // Call this when the game has closed. On a desktop, nothing keeps running after that, so the upload worker sends
    // its files now, for up to two seconds. The rest is sent after the next start.
    static void OnAppClosed();
};

}  // namespace brisklane
