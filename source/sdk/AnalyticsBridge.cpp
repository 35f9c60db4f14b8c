#include "sdk/AnalyticsBridge.h"

#include <algorithm>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/data/HttpClient.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr double shortestPause = 1;  // seconds between a failure and the next try
constexpr double longestPause = 60;

using Callback = std::shared_ptr<AnalyticsBridge::FlushWhileRunningCallback>;

struct Chunk {
    std::string body;
    std::string md5;
};
struct Outcome {
    int status = 0;
    std::string message;
};

std::stop_source& Running() {
    static auto& running = *new std::stop_source;
    return running;
}
const AtForgetting forget(AnalyticsBridge::StopWorkerForAppRunning);

std::optional<Chunk> Take(const Callback& callback) {
    if (!callback->HasData()) return std::nullopt;
    Chunk chunk{callback->GetData()};
    chunk.md5 = callback->GetDataMd5();
    callback->OnDataSendStarted();
    return chunk;
}

Task<Outcome> Send(AnalyticsBridge::Job job, Chunk chunk, std::stop_token stop) {
    HttpRequest request{.Method = "POST", .Uri = job.Endpoint, .Content = std::move(chunk.body)};
    request.Headers = {{"Content-Type", "application/json"}, {"Content-Md5", chunk.md5}, {"User-Agent", job.UserAgent}};
    LinkedStopSource sending(stop);
    HttpClient client;
    const Task<HttpResponse> answer = client.Send(std::move(request), sending.Token());
    const Task<> timer = Delay(job.ConnectionTimeoutInSeconds, sending.Token());
    const std::vector<TaskBase> both{answer, timer};
    const Task<std::size_t> first = WhenAny(both);
    const bool answered = co_await first == 0;
    sending.Cancel();  // the other one
    if (!answered) co_return Outcome{0, "No answer in time"};
    if (answer.IsFailed()) co_return Outcome{0, Message(answer.Error())};
    const HttpResponse response = answer.Result();
    co_return Outcome{response.Status, response.ReasonPhrase};
}

// Whether there may be more to send at once, and whether to go on at all.
enum class Next { More, Later, End };

Task<Next> SendOne(AnalyticsBridge::Job job, Callback callback, std::stop_token stop) {
    const auto taking = RunOnWorker([callback] { return Take(callback); });
    std::optional<Chunk> chunk = co_await taking;
    if (!chunk || stop.stop_requested()) co_return Next::End;
    const auto sending = Send(job, std::move(*chunk), stop);
    const Outcome outcome = co_await sending;
    if (stop.stop_requested()) co_return Next::End;
    const auto reporting =
        RunOnWorker([callback, outcome] { return callback->OnDataSendComplete(outcome.status, outcome.message); });
    const bool kept = co_await reporting;
    if (kept && job.DebugEnabled)
        LogWarning("Upload worker: {} answered {} {}", job.Endpoint, outcome.status, outcome.message);
    co_return kept ? Next::Later : Next::More;
}

Task<> Work(AnalyticsBridge::Job job, Callback callback, std::stop_token stop) {
    double pause = shortestPause;
    while (!stop.stop_requested()) {
        Next next = Next::Later;
        const auto sending = SendOne(job, callback, stop);
        try {
            next = co_await sending;
        } catch (...) {
            LogCaught("upload worker");
        }
        if (next == Next::End) co_return;
        if (next == Next::More) {
            pause = shortestPause;
            continue;
        }
        const Task<> waiting = Delay(pause, stop);
        pause = std::min(2 * pause, longestPause);
        try {
            co_await waiting;
        } catch (const TaskCanceledException&) {
            co_return;
        }
    }
}

}  // namespace

void AnalyticsBridge::SetupWorkerForAppRunning(Job job, Callback callback) {
    StopWorkerForAppRunning();
    Running() = std::stop_source();
    Work(std::move(job), std::move(callback), Running().get_token());
}

void AnalyticsBridge::StopWorkerForAppRunning() { Running().request_stop(); }

void AnalyticsBridge::SetupWorkerForAppClosed(const Job& job, const std::string& eventsStorageFolderPath,
                                              int maximumNumberOfChunks) {
    LogInfo("Upload worker: {} takes up to {} chunks of {} while the game is closed", job.Endpoint,
            maximumNumberOfChunks, eventsStorageFolderPath);
}

}  // namespace brisklane
