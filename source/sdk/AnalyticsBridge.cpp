/*
 * Uploads analytics events as JSON by HTTP POST, in two ways. While the game runs, the loop in
 * Work takes one chunk at a time from a callback, sends it, reports the result and waits longer
 * after each failure in a row. When the game closes, OnAppClosed runs a stored function, such as
 * the one from SetupWorkerForAppClosed that sends the chunk files left on disk. Both of these use
 * Send, which turns a timeout or network error into status 0.
 */
#include "sdk/AnalyticsBridge.h"

#include <algorithm>
#include <filesystem>
#include <fmt/core.h>
#include <optional>

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/data/HttpClient.h"
#include "engine/data/HttpResponseCheck.h"

namespace brisklane {
namespace {

constexpr double minRetryDelay = 1;  // seconds before the first retry
constexpr double maxRetryDelay = 60;
constexpr std::chrono::seconds maxClosingTime(2);

using Callback = std::shared_ptr<AnalyticsBridge::FlushWhileRunningCallback>;

struct Chunk {
    std::string body;
    std::string md5;
};
// Status 0 stands for no usable HTTP reply: a timeout, a failed request or a response that
// WhyUnusable rejects.
struct Outcome {
    int status = 0;
    std::string message;
};

// Allocated with new and never deleted, so it stays valid while static objects are destroyed at
// exit.
std::stop_source& Running() {
    static auto& running = *new std::stop_source;
    return running;
}
const OnProcessReset forget(AnalyticsBridge::StopWorkerForAppRunning);

// No value means that the callback has no data, which ends the loop in Work until the worker is
// set up again.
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
    const Task<HttpResponse> reply = client.Send(std::move(request), sending.Token());
    const Task<> timer = Delay(job.ConnectionTimeoutInSeconds, sending.Token());
    // The order matters: WhenAny gives the index of the task that ended first, so 0 is the reply
    // and 1 the timer.
    const std::vector<TaskBase> both{reply, timer};
    const bool hasReply = AWAIT(WhenAny(both)) == 0;
    sending.Cancel();  // cancel the slower one
    if (!hasReply) co_return Outcome{0, "no reply in time"};
    if (reply.IsFailed()) co_return Outcome{0, Message(reply.Error())};
    const HttpResponse response = reply.Result();
    if (const char* why = WhyUnusable(response)) co_return Outcome{0, why};
    co_return Outcome{response.Status, response.ReasonPhrase};
}

// Whether to send the next chunk at once, to wait first, or to stop.
enum class Next { More, Later, End };

Task<Next> SendOne(AnalyticsBridge::Job job, Callback callback, std::stop_token stop) {
    std::optional<Chunk> chunk = AWAIT(RunOnWorker([callback] { return Take(callback); }));
    if (!chunk || stop.stop_requested()) co_return Next::End;
    const Outcome outcome = AWAIT(Send(job, std::move(*chunk), stop));
    // After a stop, the result is dropped and OnDataSendComplete isn't called, even if the server
    // has taken the chunk.
    if (stop.stop_requested()) co_return Next::End;
    const bool mustRetry = AWAIT(
        RunOnWorker([callback, outcome] { return callback->OnDataSendComplete(outcome.status, outcome.message); }));
    if (mustRetry && job.DebugEnabled)
        LogWarning("Upload worker: {} returned {} {}", job.Endpoint, outcome.status, outcome.message);
    co_return mustRetry ? Next::Later : Next::More;
}

Task<> Work(AnalyticsBridge::Job job, Callback callback, std::stop_token stop) {
    double pause = minRetryDelay;
    while (!stop.stop_requested()) {
        // Later is the default, so an exception from SendOne counts as a failed upload and leads
        // to a pause.
        Next next = Next::Later;
        const auto sending = SendOne(job, callback, stop);
        try {
            next = co_await sending;
        } catch (...) {
            LogCurrentException("upload worker");
        }
        if (next == Next::End) co_return;
        if (next == Next::More) {
            pause = minRetryDelay;
            continue;
        }
        // Starts the wait with the current pause before doubling it for the next failure: 1, 2, 4,
        // 8, 16, 32, then 60 seconds each time. A chunk that needs no retry sets it back to 1.
        const Task<> waiting = Delay(pause, stop);
        pause = std::min(2 * pause, maxRetryDelay);
        try {
            co_await waiting;
        } catch (const TaskCanceledException&) {
            co_return;
        }
    }
}

// --- sending when the game has closed

struct UploadWhenClosed {
    AnalyticsBridge::Job job;
    std::filesystem::path folder;
    int maxChunks = 0;
};
std::function<Task<>()>& SendClosed() {
    static auto& send = *new std::function<Task<>()>;
    return send;
}
const OnProcessReset forgetClosed([] { SendClosed() = {}; });

// Returns the numbered chunks, oldest first, and the buffer that isn't a chunk yet.
std::vector<std::filesystem::path> ChunkFiles(const UploadWhenClosed& work) {
    std::vector<std::filesystem::path> files;
    for (int index = 0; index < work.maxChunks; ++index)
        files.push_back(work.folder / fmt::format("quvo_analytics_raw_Quvo_Analytics_Chunk_{}.log", index));
    files.push_back(work.folder / "Quvo_Analytics_Buffer.log");
    std::erase_if(files, [](const auto& file) { return !std::filesystem::exists(file); });
    return files;
}

// Returns no value if the end mark is missing, because the file is then incomplete.
std::optional<Chunk> ReadChunk(const std::filesystem::path& file) {
    constexpr std::string_view endMark = "\u00AC";
    std::string records = ReadFile(file).value_or("");
    // Sizes count bytes, and the mark takes two in UTF-8. A file with nothing but the mark is
    // skipped too, so no empty event list is sent.
    if (records.size() <= endMark.size() || !records.ends_with(endMark)) return std::nullopt;
    records.resize(records.size() - endMark.size());
    // For example, the records {"a":1},{"b":2} become {"events":[{"a":1},{"b":2}]}. The hash has
    // to be taken after this, because it covers the whole body.
    Chunk chunk{"{\"events\":[" + records + "]}"};
    chunk.md5 = Md5Text(chunk.body);
    return chunk;
}

Task<> SendFiles(UploadWhenClosed work) {
    for (const std::filesystem::path& file : ChunkFiles(work)) {
        std::optional<Chunk> chunk = ReadChunk(file);
        if (!chunk) continue;
        const Outcome outcome = AWAIT(Send(work.job, std::move(*chunk), {}));
        // Without a reply, or after a server error such as 503, the remaining files stay on disk
        // unsent. After a 400, only this file stays and the loop goes on.
        if (outcome.status == 0 || outcome.status >= 500) co_return;
        if (outcome.status == 200) std::filesystem::remove(file);  // the game retries the others
    }
}

}  // namespace

void AnalyticsBridge::SetupWorkerForAppRunning(Job job, Callback callback) {
    StopWorkerForAppRunning();
    // A stop source can't be reset once stopped, so the new worker needs a fresh one. The old
    // worker still holds its own stopped token and ends.
    Running() = std::stop_source();
    Work(std::move(job), std::move(callback), Running().get_token());
}

void AnalyticsBridge::StopWorkerForAppRunning() { Running().request_stop(); }

void AnalyticsBridge::SetupWorkerForAppClosed(const Job& job, const std::string& eventsStorageFolderPath,
                                              int maximumNumberOfChunks) {
    LogInfo("Upload worker: {} will receive up to {} chunks from {} while the game is closed", job.Endpoint,
            maximumNumberOfChunks, eventsStorageFolderPath);
    const UploadWhenClosed work{job, std::filesystem::path(eventsStorageFolderPath) / "raw", maximumNumberOfChunks};
    SendClosed() = [work] { return SendFiles(work); };
}

void AnalyticsBridge::SendWhenClosed(std::function<Task<>()> send) { SendClosed() = std::move(send); }

void AnalyticsBridge::OnAppClosed() {
    // Taking the function out means that a second call sends nothing.
    const auto send = std::exchange(SendClosed(), {});
    if (!send) return;
    // The deadline is set before the wait for the main queue, so if that wait takes 1.5 seconds,
    // sending has about 0.5 left.
    const auto end = std::chrono::steady_clock::now() + maxClosingTime;
    MainQueue::WaitUntilIdle(maxClosingTime);  // the last events are still being written
    const Task<> sending = send();
    while (!sending.IsDone() && std::chrono::steady_clock::now() < end) {
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(50));
        MainQueue::Run();
    }
}

}  // namespace brisklane
