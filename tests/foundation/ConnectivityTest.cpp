/*
 * Exercises the connectivity listener, its settings, the request monitor and the resolving of
 * relative addresses. The first two fixtures hand the same kind of scripted requester to the code
 * under test and keep a shared pointer to it, so a test can change the status or delay between
 * requests. Time passes through Run and Finish. Afterwards the tests compare what the requester
 * recorded with the state, events or reports that came out at the other end.
 */
#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/scene/World.h"
#include "foundation/Settings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "foundation/network/RequestMonitorHttpRequester.h"
#include "foundation/network/UriExtensions.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::ElementsAre;

namespace {

// Replies with `status` after `delay` seconds. If the status is 0, the request fails.
class FakeRequester : public IHttpRequester {
public:
    // Address and time are recorded before the wait, so failed and cancelled requests count too.
    // The delay is read when the wait begins but the status only after it, so changing the status
    // in between alters the answer to a request already under way.
    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop) override {
        addresses.push_back(request.Uri);
        times.push_back(Clock::RealTime());
        AWAIT(Delay(delay, stop));
        if (status == 0) throw OfflineException("no connection");
        // The date is fixed, which lets a test compare the listener's server time with the game's
        // own clock.
        co_return HttpResponse{.Status = status, .Headers = {{"date", "Sun, 01 Mar 2026 11:00:00 GMT"}}};
    }
    int status = 200;
    double delay = 0.1;
    std::vector<std::string> addresses;
    std::vector<double> times;
};

class ConnectivityTest : public kit::WorldTest {
protected:
    // The handler is added before the start, so that the very first change is recorded. It
    // captures the fixture, and the listener keeps the same requester that the tests go on
    // changing.
    NetworkConnectionListener& Start() {
        NetworkConnectionListener& listener = NetworkConnectionListener::Instance();
        listener.InternetAvailabilityChanged.Add([this](bool available) { changes.push_back(available); });
        listener.Start(requester, std::make_shared<NCListenerSettings>());
        return listener;
    }
    // Returns the seconds between requests since the last call.
    std::vector<int> Pauses() {
        // Gaps are cut to whole seconds, so 3.1 s counts as 3 and the fake's 0.1 s delay doesn't
        // show. Fewer than two requests give an empty list, and the gap between the last request
        // of one call and the first of the next is lost.
        std::vector<int> pauses;
        for (std::size_t index = 1; index < requester->times.size(); ++index)
            pauses.push_back(static_cast<int>(requester->times[index] - requester->times[index - 1]));
        requester->times.clear();
        return pauses;
    }
    const std::shared_ptr<FakeRequester> requester = std::make_shared<FakeRequester>();
    std::vector<bool> changes;
};

}  // namespace

TEST_F(ConnectivityTest, ConnectionIsUnavailableUntilTheListenerStarts) {
    const NetworkConnectionListener& listener = NetworkConnectionListener::Instance();
    Run(10);
    EXPECT_FALSE(listener.IsInternetAvailable());
    EXPECT_EQ(listener.CurrentNetworkStatus(), NetworkStatus::Invalid);
    // Zero stands for no check so far, unlike the -1 that follows a check without a reply.
    EXPECT_EQ(listener.LastInternetCheckTimeMS(), 0);
}

TEST_F(ConnectivityTest, ChecksBecomeLessFrequentWhileOnline) {
    NetworkConnectionListener& listener = Start();
    Run(20);
    EXPECT_TRUE(listener.IsInternetAvailable());
    // The fake answers after 0.1 s, which gives the lower bound of 100 ms; the rest is slack.
    EXPECT_THAT(listener.LastInternetCheckTimeMS(), testing::AllOf(testing::Ge(100), testing::Le(150)));
    // The pauses grow by 3 s each time: 3 + 6 + 9 = 18, so just four requests fit into the 20 s.
    EXPECT_THAT(Pauses(), ElementsAre(3, 6, 9));
    // Dividing by an hour drops minutes and seconds. The header says 11:00, one hour behind the
    // clock that the world shows here.
    EXPECT_EQ(listener.ServerTime().Now()->time_since_epoch() / std::chrono::hours(1),
              Clock::UtcNow().time_since_epoch() / std::chrono::hours(1) - 1);

    requester->status = 0;
    Run(30);
    EXPECT_FALSE(listener.IsInternetAvailable());
    EXPECT_EQ(listener.LastInternetCheckTimeMS(), -1);
    EXPECT_THAT(Pauses(), testing::AllOf(testing::Contains(0), testing::Contains(3).Times(testing::Ge(4))))
        << "one check to make sure, then at the shortest interval";
    // Many checks fail during the 30 s, but only the first change to offline is announced.
    EXPECT_THAT(changes, ElementsAre(true, false));
}

TEST_F(ConnectivityTest, CheckTimeShowsWhetherTheServerHasReplied) {
    requester->status = 404;
    NetworkConnectionListener& listener = Start();
    Run(1);
    EXPECT_FALSE(listener.IsInternetAvailable());
    // A 404 isn't a connection, yet the server did reply, so the time is measured.
    EXPECT_GE(listener.LastInternetCheckTimeMS(), 100);
    requester->status = 200;
    // Three seconds is longer than the default ping timeout of 2 s, so the 200 never arrives and
    // the time becomes -1.
    requester->delay = 3;
    Run(6);
    EXPECT_FALSE(listener.IsInternetAvailable());
    EXPECT_EQ(listener.LastInternetCheckTimeMS(), -1);
}

TEST_F(ConnectivityTest, RequestedCheckRunsAtOnceUnlessTheAppIsPaused) {
    NetworkConnectionListener& listener = Start();
    Run(20);
    // Drops the periodic checks, so that only the requested one is counted below.
    requester->times.clear();
    EXPECT_TRUE(Finish(listener.ScheduleInternetConnectionCheck()));
    EXPECT_EQ(requester->times.size(), 1u);

    World::SendPaused(true);
    std::stop_source stop;
    const Task<bool> waiting = listener.ScheduleInternetConnectionCheck(stop.get_token());
    Run(60);
    // Neither the requested check nor a periodic one goes out during a minute of pause. The
    // waiting task ends only through its stop token.
    EXPECT_EQ(requester->times.size(), 1u);
    stop.request_stop();
    RunUntilDone(waiting);
    EXPECT_TRUE(waiting.IsCancelled());
}

TEST_F(ConnectivityTest, InvalidSettingsAreIgnored) {
    ReplaceFile(data.folder / "settings/quvo.network.connection.listener.json",
                R"({"PingHost":"ping.test","PingTimeoutInSeconds":-1,"MaxCheckIntervalInSeconds_WithConnection":60})");
    // The argument forces the files to be read again. A host without a scheme gets https, the
    // negative timeout gives way to 2, and the valid 60 is kept, so one bad value doesn't discard
    // the others.
    const auto settings = Settings::Fetch<NCListenerSettings>(true);
    EXPECT_EQ(settings->PingHost, "https://ping.test");
    EXPECT_EQ(settings->PingTimeoutInSeconds, 2);
    EXPECT_EQ(settings->MaxCheckIntervalInSeconds_WithConnection, 60);
    EXPECT_EQ(settings->Offline_SecondInternetCheckDelaySeconds, 0);
    // A blank host must not replace the one already set.
    settings->MergeSettings({.PingHost = " "});
    EXPECT_EQ(settings->PingHost, "https://ping.test");
}

class RequestMonitorTest : public kit::WorldTest {
protected:
    RequestMonitorTest() {
        RequestMonitorHttpRequester::RequestSucceeded.push_back(
            [this](IHttpRequester&, const HttpRequest& request, const HttpResponse& response, RequestElapsed time) {
                reported.push_back(fmt::format("{} {} {}", request.Uri, response.Status, time.Delay));
                duration = time.Duration;
                // An exception thrown here, after a successful reply, comes out of the monitor's
                // own request.
                if (throws) throw FormatException("listener");
            });
        RequestMonitorHttpRequester::RequestFailed.push_back(
            [this](IHttpRequester&, const HttpRequest& request, RequestElapsed, const std::exception_ptr& error) {
                reported.push_back(request.Uri + " " + TypeName(error));
            });
    }
    // The delay is static and would otherwise slow the requests of later tests.
    ~RequestMonitorTest() override { RequestMonitorHttpRequester::DelayDuration = 0; }
    const std::shared_ptr<FakeRequester> requester = std::make_shared<FakeRequester>();
    // Built from the requester, which must therefore stay declared above it.
    RequestMonitorHttpRequester monitor{requester, 2};
    std::vector<std::string> reported;
    std::int64_t duration = 0;
    bool throws = false;
};

TEST_F(RequestMonitorTest, RequestsAreReportedAndDelayed) {
    RequestMonitorHttpRequester::DelayDuration = 500;
    EXPECT_EQ(Finish(monitor.Request({.Uri = "a"})).Status, 200);
    // The added 500 ms and the fake's 100 ms make at least 600.
    EXPECT_GE(duration, 600);
    requester->status = 0;
    EXPECT_THROW(Finish(monitor.Request({.Uri = "b"})), OfflineException);
    requester->status = 200;
    throws = true;
    EXPECT_THROW(Finish(monitor.Request({.Uri = "c"})), FormatException);
    requester->delay = 5;
    EXPECT_THROW(Finish(monitor.Request({.Uri = "d"})), TaskCanceledException);
    // Request c appears twice: it is first reported as a success, then the handler throws and the
    // same request is reported as failed.
    EXPECT_THAT(reported, ElementsAre("a 200 500", "b OfflineException", "c 200 500", "c FormatException",
                                      "d TaskCanceledException"));
}

TEST(UriExtensions, RelativePathsAreResolvedLikeLinks) {
    const struct {
        const char* base;
        const char* path;
        const char* resolved;
    } cases[] = {
        {"https://host/one/two", "/v1/users", "https://host/v1/users"},
        {"https://host/one/two", "three", "https://host/one/three"},
        {"https://host/one/two/", "three?x=1", "https://host/one/two/three?x=1"},
        {"https://host/one/two?q=a/b#c/d", "three", "https://host/one/three"},
        {"https://host/one/two#c/d", "../three", "https://host/three"},
        {"https://host:8080", "three", "https://host:8080/three"},
    };
    // The last slash of the path decides what is replaced, and slashes in a query or fragment
    // don't count: /one/two?q=a/b#c/d with three gives /one/three.
    for (const auto& [base, path, resolved] : cases) EXPECT_EQ(UriExtensions::RelativeFromPath(base, path), resolved);
    EXPECT_THROW(UriExtensions::RelativeFromPath("https://host/", "https://other/"), FormatException);
    EXPECT_THROW(UriExtensions::RelativeFromPath("host", "a"), FormatException);
}
