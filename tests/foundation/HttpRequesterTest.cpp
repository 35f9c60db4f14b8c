/*
 * Sends real requests to small local servers and checks how replies, failures, timeouts and the
 * limit on concurrent requests come out. Waiting happens in two ways: WaitForRequests sleeps until
 * the server has seen enough requests, and Run then moves the requester's timeouts along. Tests of
 * timeouts need them in that order, or time would pass before the request is on its way. Failures
 * are checked both in the task and in the log.
 */
#include <gmock/gmock.h>
#include <thread>

#include "engine/core/Records.h"
#include "engine/data/HostOverride.h"
#include "engine/scene/World.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/network/HttpRequester.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using kit::LocalServer;

namespace {

class HttpRequesterTest : public kit::WorldTest {
protected:
    // The channel lets every level through, so tests can look for its "net: " lines in the log.
    HttpRequesterTest() : requester(Log(std::make_shared<LogChannelConsole>("net", LogLevel::All))) {}

    Task<HttpResponse> Get(const std::string& address, std::stop_token stop = {}) {
        return requester.Request({.Uri = address}, stop);
    }
    // Returns the type and message, such as "OfflineException: message".
    std::string FailureOf(const Task<HttpResponse>& task) {
        RunUntilDone(task);
        return Describe(task.Error());
    }
    // Gives up after 1000 turns of 5 ms, about 5 s. It returns void because ASSERT_EQ needs that,
    // and a failure there leaves only this function, not the calling test.
    void WaitForRequests(const LocalServer& server, std::size_t count) {
        for (int turn = 0; turn < 1000 && server.Requests().size() < count; ++turn)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        ASSERT_EQ(server.Requests().size(), count);
    }
    HttpRequester requester;
};

// ReadJson and WriteJson take the serializer as an object with these two templates.
struct TestJson {
    template <class T>
    std::string Serialize(const T& value) const {
        return ToJson(value);
    }
    template <class T>
    T Deserialize(const std::string& text) const {
        return FromJson<T>(text);
    }
};

}  // namespace

TEST_F(HttpRequesterTest, AnyReplyIsASuccess) {
    // The https server's certificate is accepted while this object lives. The next test has none,
    // and its https request fails.
    const HostOverride trust(LocalServer::Certificate());
    for (const auto protocol : {LocalServer::Protocol::Http, LocalServer::Protocol::Https}) {
        for (const int status : {200, 404, 503}) {
            LocalServer server({.Status = status, .Body = "[1,2]"}, protocol);
            const HttpResponse response = Finish(Get(server.Address()));
            EXPECT_EQ(response.Status, status);
            EXPECT_EQ(ReadJson<std::vector<int>>(response, TestJson()), (std::vector{1, 2}));
        }
    }
    EXPECT_FALSE(log.Has("net: "));
}

TEST_F(HttpRequesterTest, FailuresHaveDifferentExceptionTypes) {
    const std::string closed = LocalServer::ClosedAddress();
    EXPECT_THAT(FailureOf(Get(closed)),
                testing::StartsWith("OfflineException: Failed: GET " + closed + ", status: ConnectFailure, message: "));
    // The .invalid ending is reserved and never resolves.
    const std::string nowhere = "http://no-such-host.invalid/";
    EXPECT_THAT(FailureOf(Get(nowhere)), testing::StartsWith("OfflineException: Failed: GET " + nowhere +
                                                             ", status: NameResolutionFailure, message: "));
    // The server was reached, so a reply that breaks off is a NetworkException and not an
    // OfflineException.
    LocalServer cut({.Body = "half", .Cut = true});
    EXPECT_THAT(FailureOf(Get(cut.Address())),
                testing::StartsWith("NetworkException: Failed: GET " + cut.Address() + " ---> TransportException: "));
    LocalServer stranger(LocalServer::Response(), LocalServer::Protocol::Https);
    EXPECT_THAT(FailureOf(Get(stranger.Address())), testing::StartsWith("NetworkException: "));
    // One line for each of the four failures above.
    EXPECT_EQ(log.Count("net: Failed: GET "), 4);
    EXPECT_THAT(FailureOf(Get("nonsense")), testing::StartsWith("ArgumentException: "));
    EXPECT_TRUE(log.Has("net: Failed: GET nonsense, type: ArgumentException, message: "));
}

TEST_F(HttpRequesterTest, SilentServerTimesOutAfterFiveSeconds) {
    LocalServer server({.Silent = true});
    const auto task = Get(server.Address());
    WaitForRequests(server, 1);
    // 4.9 s stays below the limit of 5 s and the next 0.2 s crosses it.
    Run(4.9);
    EXPECT_FALSE(task.IsDone());
    Run(0.2);
    EXPECT_EQ(FailureOf(task), "TimeoutException: Failed: GET " + server.Address() +
                                   " ---> OperationCanceledException: Request timed out");
    EXPECT_TRUE(log.Has("net: Failed: GET " + server.Address() + ", error: Request timed out"));

    std::stop_source stop;
    const auto cancelled = Get(server.Address(), stop.get_token());
    WaitForRequests(server, 2);
    // Stopping ends the task at once, without Run, and gives the same exception type as a timeout.
    stop.request_stop();
    EXPECT_TRUE(cancelled.IsDone());
    EXPECT_THROW(cancelled.Result(), TimeoutException);
}

TEST_F(HttpRequesterTest, FifthRequestWaitsAndGetsItsFullTimeout) {
    LocalServer server({.Silent = true});
    std::vector<Task<HttpResponse>> tasks;
    for (int count = 0; count < 5; ++count) tasks.push_back(Get(server.Address()));
    std::stop_source stop;
    const auto impatient = Get(server.Address(), stop.get_token());
    tasks.push_back(Get(server.Address()));
    // Four of the seven requests are sent; tasks[4], the impatient one and tasks[5] queue. The
    // impatient one is stopped before it is sent, so the server later counts 4 + 2 = 6.
    WaitForRequests(server, 4);
    stop.request_stop();
    EXPECT_THROW(impatient.Result(), TimeoutException);
    Run(5.1);
    for (int index = 0; index < 4; ++index) EXPECT_THROW(tasks[index].Result(), TimeoutException);
    WaitForRequests(server, 6);
    EXPECT_FALSE(tasks[4].IsDone());
    // The two queued requests start when the first four time out at about 5 s, so roughly 0.1 s of
    // their time has passed. Adding 4.8 leaves them below 5, and 0.2 more takes them over. Had the
    // time in the queue counted, they would have failed already.
    Run(4.8);
    EXPECT_FALSE(tasks[4].IsDone());
    Run(0.2);
    EXPECT_THROW(tasks[4].Result(), TimeoutException);
    EXPECT_THROW(tasks[5].Result(), TimeoutException);

    LocalServer quick({.Delay = 0.05});
    tasks.clear();
    for (int count = 0; count < 9; ++count) tasks.push_back(Get(quick.Address()));
    for (const auto& task : tasks) EXPECT_EQ(Finish(task).Status, 200);
    // Equality shows both that the limit holds and that it is used to the full.
    EXPECT_EQ(quick.MostConcurrentRequests(), 4);
}

TEST_F(HttpRequesterTest, QueuedRequestsFailWhenTheRequesterIsDestroyed) {
    LocalServer server({.Silent = true});
    // The limits are a timeout of 5 s and one request at a time, so the second request has to
    // queue.
    auto owner = std::make_unique<HttpRequester>(Log(), HttpRequester::Configuration{5, 1});
    const auto running = owner->Request({.Uri = server.Address()});
    const auto waiting = owner->Request({.Uri = server.Address()});
    owner.reset();
    // The queued request fails at once, while the running one is left unfinished.
    EXPECT_THROW(waiting.Result(), TimeoutException);
    WaitForRequests(server, 1);
    EXPECT_FALSE(running.IsDone());
    World::Clear();
    const auto start = std::chrono::steady_clock::now();
    // The silent server would never answer, so returning well before the 10 s shows that the
    // running request was given up, not waited for.
    MainQueue::WaitForOutsideWork(std::chrono::seconds(10));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    // Longer than the timeout: the abandoned task must not complete later either.
    Run(6);
    EXPECT_FALSE(running.IsDone());
}

TEST_F(HttpRequesterTest, InvalidRequestsAndConfigurationsAreRejected) {
    HttpRequest request{.Method = "POST"};
    // An empty token still produces the header.
    Bearer(request, "");
    WriteJson(request, TestJson(), std::vector{1});
    EXPECT_EQ(request.Headers,
              (HttpHeaders{{"Authorization", "Bearer "}, {"Content-Type", "application/json; charset=utf-8"}}));
    EXPECT_EQ(request.Content, "[1]");
    request.Method = "GET";
    // A GET request can't carry a body.
    EXPECT_THROW(WriteJson(request, TestJson(), 1), InvalidOperationException);
    EXPECT_THROW(HttpRequester(Log(), {.Timeout = 5, .Concurrency = 0}), ArgumentException);
    EXPECT_THROW(requester.SetTimeout(0), ArgumentException);
}
