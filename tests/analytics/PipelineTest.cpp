/*
 * Runs the whole pipeline against a local server, from posting an event to its acceptance. A test
 * writes settings with the server's address, starts the pipeline, posts events and moves time on
 * with frames until the collector has what it waits for. The collector answers from a fixed list
 * of responses and records the levels it accepted, so both lost and repeated events show up. Other
 * tests look at the stored events instead, for their fields, sampling and sessions. Where a test
 * restarts the pipeline, unsent events come back from the disk.
 */
#include <gmock/gmock.h>
#include <set>
#include <thread>

#include "analytics/AnalyticsSettings.h"
#include "analytics/events/GameEvents.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "foundation/Settings.h"
#include "sdk/AnalyticsBridge.h"
#include "tests/analytics/AnalyticsTest.h"
#include "tests/kit/LocalServer.h"

using namespace brisklane;
using kit::LocalServer;

namespace {

void PostLevelUp(int level) {
    LevelUpParameters parameters;
    // Quotes, an umlaut and a line break make each posted event test the escaping as well.
    parameters.Location = "Garden \"Ä\"\n";
    parameters.Level = level;
    AnalyticsPostEventHelper::PostLevelUpEvent(parameters);
}

std::string ProjectAt(const std::string& address) { return R"({"BaseURL":")" + address + "/\"}"; }

// A collector that records the accepted events and drops all others.
class Collector {
public:
    // The list must hold at least one response, as Serve() reads its first or last entry without a
    // check.
    explicit Collector(std::vector<LocalServer::Response> responses)
        : responses(std::move(responses)),
          server([this](const LocalServer::Request& request) { return Serve(request); }) {}

    std::string Project() const { return ProjectAt(server.Address()); }
    std::vector<LocalServer::Request> Requests() const { return server.Requests(); }
    // A multiset keeps repeated levels, so an event that was accepted twice makes a comparison
    // fail.
    std::multiset<int> AcceptedLevels() const {
        std::lock_guard guard(lock);
        return accepted;
    }

private:
    LocalServer::Response Serve(const LocalServer::Request& request) {
        std::lock_guard guard(lock);
        const LocalServer::Response response = responses.size() > 1 ? responses[next] : responses.front();
        // Moves on but stays at the last response, which then answers all further requests. With
        // 400 and 200 in the list the replies are 400, 200, 200 and so on.
        next = std::min(next + 1, responses.size() - 1);
        const Value body = ParseJson(request.Body);  // throws if it isn't JSON, which returns status 500
        const Value events = Find(body, "events");
        // Counts events only for a plain 200 with an empty body that is really sent. For every
        // other reply the pipeline has to send them again.
        if (response.Status == 200 && response.Body.empty() && !response.Silent)
            for (const Value& event : *events.As<Value::List>())
                if (Find(event, "event_name") == Value("level_up"))
                    accepted.insert(static_cast<int>(*Find(event, "custom", "level").As<std::int64_t>()));
        return response;
    }

    mutable std::mutex lock;
    std::vector<LocalServer::Response> responses;
    std::size_t next = 0;
    std::multiset<int> accepted;
    // Declared last, so it starts after the members that Serve() uses and stops before they are
    // destroyed.
    LocalServer server;
};

}  // namespace

TEST_F(AnalyticsTest, EventsSurviveNetworkFailuresAndAKill) {
    Begin(ProjectAt(LocalServer::ClosedAddress()));
    PostLevelUp(1);
    PostLevelUp(2);
    for (int hour = 0; hour < 24; ++hour) {
        // Gives a failed connection time to be reported before the next hour passes. Otherwise the
        // day could go by with hardly any attempt.
        MainQueue::WaitForOutsideWork(std::chrono::seconds(1));
        RunFrame(3600);
    }
    PostLevelUp(3);

    const LocalServer::Response page{.Body = "<html>Sign in to this network"}, half{.Body = "{\"acc"};
    // Only the last response accepts anything. The others are an error, a wrong status, no reply,
    // a login page of some network and a body that breaks off.
    Collector collector({{.Status = 503}, {.Status = 201}, {.Silent = true}, page, half, {.Status = 200}});
    KillAndRestart(collector.Project());
    // Level 3 was posted last and chunks are sent oldest first, so once it has arrived, levels 1
    // and 2 must have arrived too.
    EXPECT_TRUE(RunUntil([&] { return collector.AcceptedLevels().contains(3); }, 1));
    EXPECT_EQ(collector.AcceptedLevels(), (std::multiset{1, 2, 3}));
    const auto requests = collector.Requests();
    ASSERT_GE(requests.size(), 4u);
    EXPECT_EQ(requests[0].Target, "/v1.0/analytics/send");
    // An event that wasn't accepted goes out again with exactly the same body.
    EXPECT_EQ(requests[0].Body, requests[2].Body);
    EXPECT_THAT(requests[0].Headers.at("user-agent"), testing::MatchesRegex("Brisklane/1.0.0 \\(.*\\) Android"));

    // Later events must still be sent, and accepted ones deleted.
    PostLevelUp(4);
    EXPECT_TRUE(RunUntil([&] { return collector.AcceptedLevels().contains(4); }, 1));
    EXPECT_EQ(collector.AcceptedLevels(), (std::multiset{1, 2, 3, 4}));
    EXPECT_TRUE(RunUntil([&] { return PendingEvents().empty(); }));
}

TEST_F(AnalyticsTest, RejectedEventsWaitForTheNextStart) {
    Collector collector({{.Status = 400}, {.Status = 200}});
    Begin(collector.Project());
    PostLevelUp(1);
    EXPECT_TRUE(RunUntil([&] { return !collector.Requests().empty(); }, 1));
    PostLevelUp(2);
    EXPECT_TRUE(RunUntil([&] { return collector.AcceptedLevels().contains(2); }, 1));
    const auto requests = collector.Requests();
    // The rejected body must not come again during this run, or it would hold up the events behind
    // it.
    for (std::size_t later = 1; later < requests.size(); ++later) EXPECT_NE(requests[later].Body, requests[0].Body);

    // The collector now accepts the event that it has rejected by mistake.
    KillAndRestart(collector.Project());
    EXPECT_TRUE(RunUntil([&] { return collector.AcceptedLevels().contains(1); }, 1));
}

TEST_F(AnalyticsTest, LastEventsAreSentWhenTheGameCloses) {
    for (const char* package :
         {R"({"UseAutoFlushFeature":true})", R"({"UseAutoFlushFeature":true,"UseEncryptionForStorage":true})",
          R"({"UseAutoFlushFeature":true,"UseCompressionForFlush":true})"}) {
        SCOPED_TRACE(package);
        Kill();
        Collector collector(std::vector{LocalServer::Response{.Status = 200}});
        Begin(collector.Project(), package);
        ASSERT_TRUE(RunUntil([&] { return !collector.Requests().empty(); }));
        // The first request carries the events of the start. Waiting until it is finished keeps
        // the new events out of it.
        WaitForWorkers();
        PostLevelUp(1);
        PostLevelUp(2);
        // No frame has run since the posts, so whatever arrives later was sent by the closing of
        // the game.
        EXPECT_TRUE(collector.AcceptedLevels().empty());
        World::SendQuit();
        World::Clear();
        AnalyticsBridge::OnAppClosed();
        // Checked without running frames or waiting, so OnAppClosed() may return only after the
        // events are sent.
        EXPECT_EQ(collector.AcceptedLevels(), (std::multiset{1, 2}));
        EXPECT_TRUE(PendingEvents().empty());
    }
}

TEST_F(AnalyticsTest, SettingSelectsEventsToSendAtOnce) {
    Collector collector(std::vector{LocalServer::Response{.Status = 200}});
    Begin(collector.Project(), R"({"EventsToTriggerFlush":["level_up"]})");
    WaitForWorkers();
    // The events of the start alone don't cause a request. Only an event named in the setting
    // does.
    EXPECT_TRUE(collector.Requests().empty());
    PostLevelUp(1);
    EXPECT_TRUE(RunUntil([&] { return collector.AcceptedLevels().contains(1); }));
}

TEST_F(AnalyticsTest, SettingCompressesEvents) {
    Collector collector(std::vector{LocalServer::Response{.Status = 200}});
    Begin(collector.Project(), R"({"UseCompressionForFlush":true,"UseAutoFlushFeature":true})");
    ASSERT_TRUE(RunUntil([&] { return !collector.Requests().empty(); }));
    // The events of the start are enough to cause a request, so nothing has to be posted here.
    EXPECT_EQ(collector.Requests().front().Headers.at("content-encoding"), "gzip");
}

TEST_F(AnalyticsTest, EventFieldsHaveAFixedOrder) {
    Clock::SetZone(std::chrono::hours(2));
    Begin();
    CommonParameters common;
    common.ProfileId = "p1";
    common.ABList = {{"shop", "B"}};
    AnalyticsManager::InitWithCommonProperties(common);
    EXPECT_THROW(AnalyticsManager::InitWithCommonProperties(common), InvalidOperationException);
    // Replaces "p1" from the first call but keeps the key at its place, as the pattern below
    // expects `profile_id` first.
    AnalyticsManager::SetCommonProperty("profile_id", "p2");
    AnalyticsManager::SetNetworkPing(30);
    AnalyticsManager::SetBackendID("b");
    // Explains the times below. The session starts at 1772366400000, and two seconds later the
    // event has 1772366402000 and a session time of 2000.
    RunFrame(2);
    WaitForWorkers();
    PostLevelUp(7);
    AppStepParameters step;
    // One control character, a space and a byte that isn't valid UTF-8. The first two survive, and
    // the last becomes the replacement character U+FFFD.
    step.Type = std::string("\x01 \xff");
    AnalyticsPostEventHelper::PostAppStepEvent(step);

    const Value::List events = PendingEvents();
    ASSERT_EQ(Names(events), "session_start user_engagement level_up app_step");
    const std::string user = AnalyticsManager::InternalUserId();
    EXPECT_THAT(user, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[0-9a-f]{4}-[0-9a-f]{12}"));
    EXPECT_THAT(
        WriteJson(events[2]),
        testing::MatchesRegex(
            R"re(\{"event_id":"[0-9a-f-]{36}","event_timestamp":1772366402000,"event_name":"level_up",)re"
            R"re("core":\{"platform":"Android","app_id":"brisklane","app_version":"1.0.0","user_id":")re" +
            user +
            R"re(","vendor_id":"[^"]+","sample_val":[0-9]+,"install_source":"[^"]*","session_id":1772366400000,)re"
            R"re("session_no":1,"session_time_ms":2000,"backend_id":"b"\},)re"
            R"re("common":\{"profile_id":"p2","ab_list":\{"shop":"B"\},"net_ping":30\},)re"
            R"re("custom":\{"location":"Garden \\"Ä\\"\\n","level":7\}\})re"));
    EXPECT_EQ(Find(events[2], "device"), Value());
    // Two hours are 7200 seconds. Only app_step carries the `device` map, level_up doesn't.
    EXPECT_EQ(Find(events[3], "device", "tz_offset_sec"), Value(7200));
    EXPECT_EQ(Find(events[3], "custom", "type"), Value("\x01 \uFFFD"));
}

TEST_F(AnalyticsTest, SampledEventsAreSentBySomePlayersOnly) {
    const std::string project = R"({"SampledEvents":{"level_up":25,"app_step":0}})";
    // A limit of 25 takes the samples 0 to 24, so 24 passes and 25 doesn't. A limit of 0 takes
    // none, so app_step is never added.
    for (const auto& [sampleValue, passes] : {std::pair{24, true}, {25, false}}) {
        Preferences::SetInt("AnalyticsPackage_UserSampleVal", sampleValue);
        KillAndRestart(project);
        // Events of the earlier round and of this start are on the disk too, so only the
        // difference counts.
        const std::size_t before = PendingEvents().size();
        PostLevelUp(1);
        AnalyticsPostEventHelper::PostAppStepEvent(AppStepParameters());
        EXPECT_EQ(PendingEvents().size(), before + passes);
    }
}

TEST_F(AnalyticsTest, InvalidSettingsAreIgnored) {
    ReplaceFile(data.folder / "settings/quvo.analytics.package.json",
                R"({"ChunkSizeThresholdKB":0,"StorageLimitKB":512,"PersistantPath":"elsewhere"})");
    const auto settings = Settings::Fetch<AnalyticsPackageSettings>();
    // Each field is judged by itself. The 0 is replaced by the default of 128, while the valid 512
    // beside it is kept. The path can't be set from the file, and it stays the folder that
    // PendingEvents() reads.
    EXPECT_EQ(settings->ChunkSizeThresholdKB, 128);
    EXPECT_EQ(settings->StorageLimitKB, 512);
    EXPECT_EQ(settings->PersistantPath, "quvo_analytics");
    EXPECT_FALSE(settings->UseAutoFlushFeature);
}

TEST_F(AnalyticsTest, SessionEndsAfterALongBreak) {
    Begin();
    EXPECT_EQ(Names(PendingEvents()), "session_start");
    const auto leave = [](bool away) {
        World::SendFocused(!away);
        World::SendPaused(away);
    };
    Run(1.1);
    EXPECT_EQ(Names(PendingEvents()), "session_start user_engagement");
    // About 300 seconds of play have to pass between two user_engagement events. This frame ends
    // just before that, and the two seconds of the next one go beyond it.
    RunFrame(299);
    EXPECT_EQ(PendingEvents().size(), 2u);
    RunFrame(2);
    EXPECT_EQ(PendingEvents().size(), 3u);

    leave(true);
    EXPECT_EQ(PendingEvents().size(), 4u)
        << "one event for both notifications, written before the process may be killed";
    // A break of exactly 1800 seconds still belongs to the same session. It doesn't count as
    // session time, which stays near the 302 seconds of play.
    Clock::SimulateSleep(std::chrono::seconds(1800));
    leave(false);
    PostLevelUp(1);
    Value::List events = PendingEvents();
    ASSERT_EQ(events.size(), 5u);
    EXPECT_EQ(Find(events[4], "core", "session_no"), Value(1));
    EXPECT_LT(*Find(events[4], "core", "session_time_ms").As<std::int64_t>(), 310'000);

    leave(true);
    // One second more starts a new session. The seven events are the five from before, one for
    // leaving and the new session_start.
    Clock::SimulateSleep(std::chrono::seconds(1801));
    leave(false);
    events = PendingEvents();
    ASSERT_EQ(events.size(), 7u);
    EXPECT_EQ(Find(events[6], "event_name"), Value("session_start"));
    EXPECT_EQ(Find(events[6], "core", "session_no"), Value(2));
    EXPECT_EQ(Find(events[6], "core", "session_time_ms"), Value(0));

    RunFrame(60);
    // The gap shows only as a jump of the clock between two frames. It is shorter than the limit,
    // so the session goes on, and its time holds just the 60 seconds of play.
    Clock::SimulateSleep(std::chrono::seconds(1700));  // in the foreground, without a notification
    RunFrame();
    PostLevelUp(2);
    EXPECT_EQ(Find(PendingEvents().back(), "core", "session_no"), Value(2));
    EXPECT_LT(*Find(PendingEvents().back(), "core", "session_time_ms").As<std::int64_t>(), 61'000);
    Clock::SimulateSleep(std::chrono::seconds(1801));
    RunFrame();
    EXPECT_EQ(Find(PendingEvents().back(), "event_name"), Value("session_start"));
    EXPECT_EQ(Find(PendingEvents().back(), "core", "session_no"), Value(3));

    // The session number is stored on the disk, so a new process counts on from 3 instead of
    // starting at 1 again.
    KillAndRestart();
    EXPECT_EQ(Find(PendingEvents().back(), "core", "session_no"), Value(4));
}

TEST_F(AnalyticsTest, ManyThreadsPostWithoutLosingAnEvent) {
    Begin();
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([thread] {
            for (int count = 0; count < 25; ++count) {
                // Changes the common properties while other threads build events from them, which
                // is where missing locks would show.
                AnalyticsManager::SetCommonProperty("thread", thread);
                // The levels are 0 to 24, 100 to 124, 200 to 224 and 300 to 324. No two threads
                // share one, so 100 different levels mean that no event was lost.
                PostLevelUp(100 * thread + count);
            }
        });
    for (std::thread& thread : threads) thread.join();
    std::set<int> levels;
    for (const Value& event : PendingEvents())
        if (const Value level = Find(event, "custom", "level"); !level.IsNone())
            levels.insert(static_cast<int>(*level.As<std::int64_t>()));
    EXPECT_EQ(levels.size(), 100u);
}
