/*
 * Runs timers second by second and compares their labels and callbacks, then checks the frame rate
 * average and a web request against a local server. Run advances game time, whereas MoveWallClock
 * stands for time spent outside the game, and the timers treat the two differently. Make creates
 * the timer together with its label, which Texts reads after each second.
 */
#include "engine/core/ScopedPause.h"
#include "engine/scene/World.h"
#include "game/timers/CountDownTimer.h"
#include "game/timers/CountUpTimer.h"
#include "game/timers/SecondsTimer.h"
#include "game/utilities/FPSData.h"
#include "game/utilities/RestRequestManager.h"
#include "game/utilities/Utility.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;

class Timers : public kit::WorldTest {
protected:
    template <class Timer>
    Timer& Make() {
        SceneObject& object = SceneObject::Create("Timer");
        label = &object.Add<Label>();
        // This text stays until the timer writes to the label, so it shows when the timer did
        // nothing.
        label->text = "before";
        return object.Add<Timer>();
    }
    // Returns the label's text now and after each of the next seconds.
    std::vector<std::string> Texts(int seconds) {
        std::vector<std::string> texts{label->text};
        while (seconds-- > 0) {
            // Slightly more than a second, so that each step surely includes the next tick.
            Run(1.02);
            texts.push_back(label->text);
        }
        return texts;
    }
    using List = std::vector<std::string>;
    Label* label = nullptr;
};

TEST_F(Timers, CountdownClearsItsLabelAndCallsItsListenerOnce) {
    CountDownTimer& timer = Make<CountDownTimer>();
    int ends = 0;
    timer.AddListner([&] {
        ++ends;
        // A listener added during the call must wait for the next end. There it adds 100 while the
        // first one isn't called again, so 101 in total.
        timer.AddListner([&] { ends += 100; });
    });
    timer.SetTime(3);
    EXPECT_EQ(Texts(3), (List{"3s", "2s", "1s", ""}));
    EXPECT_FALSE(timer.IsCounting);
    // The label is already empty, but the listeners are called a moment later.
    EXPECT_EQ(ends, 0);
    Run(0.25);
    EXPECT_EQ(ends, 1);
    timer.SetTime(1, "in {0}");
    EXPECT_EQ(Texts(2), (List{"in 1s", "", ""}));
    EXPECT_EQ(ends, 101);
}

TEST_F(Timers, CountdownsFollowTheirClocks) {
    // The offset makes local time and UTC differ, so a timer that mixed them up would show another
    // hour.
    Clock::SetZone(60min);
    CountDownTimer& timer = Make<CountDownTimer>();
    // The extra half second keeps the text from dropping to 1h 29m before it is read.
    const Ticks left = 90min + 500ms;
    timer.SetTime(Clock::LocalNow() + left, "for {0}");
    EXPECT_EQ(label->text, "for 1h 30m");
    timer.SetUTCTime(Clock::UtcNow() + left, [](std::string time) { return "<" + time + ">"; });
    EXPECT_EQ(label->text, "<1h 30m>");
    timer.SetPstTime(Utility::PstNow() + left);
    EXPECT_EQ(label->text, "1h 30m");
    // Leaves 9.5 seconds, so about 8.5 after the run, shown as 8s.
    Clock::MoveWallClock(left - 9500ms);
    Run(1.02);
    EXPECT_EQ(label->text, "8s");

    int ends = 0;
    timer.AddListner([&] { ++ends; });
    timer.SetUTCTime(Clock::UtcNow());
    EXPECT_EQ(label->text, "");
    timer.SetTime(0);
    Run(2);
    // A time that is already over clears the label but doesn't count as an end.
    EXPECT_EQ(ends, 0);
}

TEST_F(Timers, CountdownStopsAtTimeScaleZeroButCountsAppPauses) {
    CountDownTimer& timer = Make<CountDownTimer>();
    timer.SetTime(100);
    {
        const ScopedPause pause;
        Run(5);
        EXPECT_EQ(label->text, "1m 40s");
    }
    World::SendPaused(true);
    Clock::MoveWallClock(40s + 900ms);
    World::SendPaused(false);
    // A second resume without a pause must not subtract the 40 seconds again, which would leave
    // 19.
    World::SendPaused(false);
    Run(1.02);
    EXPECT_EQ(label->text, "59s");
    World::SendPaused(true);
    // More time passes than is left, so the timer has to end instead of going below zero.
    Clock::MoveWallClock(2min);
    World::SendPaused(false);
    Run(1.02);
    EXPECT_EQ(label->text, "");
}

TEST_F(Timers, HiddenCountdownDoesNotContinueByItself) {
    CountDownTimer& timer = Make<CountDownTimer>();
    timer.Object().SetActive(false);
    timer.SetTime(9);
    // The timer counts as running although its object is inactive, but activating the object
    // doesn't start its ticks.
    EXPECT_TRUE(timer.IsCounting);
    timer.Object().SetActive(true);
    EXPECT_EQ(Texts(1), (List{"before", "before"}));
}

TEST_F(Timers, CountUpStopsAfterAnHour) {
    CountUpTimer& timer = Make<CountUpTimer>();
    timer.SetTime(3538, "{0} ago");
    // Started minutes are counted: 3538 / 60 is 58, shown as 59m, and from 3540 on it is 60m.
    EXPECT_EQ(Texts(3), (List{"59m ago", "59m ago", "60m ago", "60m ago"}));
    Run(70);
    EXPECT_EQ(label->text, "60m ago");
    timer.SetTime(4000);
    // 4000 seconds are already past the hour, so the text appears once and stays.
    EXPECT_EQ(Texts(2), (List{"1h 06m", "1h 06m", "1h 06m"}));
}

TEST_F(Timers, SecondsTimerFollowsGameTime) {
    SecondsTimer::Init();
    SecondsTimer::Init();
    SceneObject::Create("Another").Add<SecondsTimer>();
    int ticks = 0;
    SecondsTimer::Instance()->SecondUpdate.Add(SecondsTimer::Instance().Get(), [&] { ++ticks; });
    Run(3.2);
    // The second Init and the extra component must not add ticks of their own, or there would be
    // more than three.
    EXPECT_EQ(ticks, 3);
    {
        const ScopedPause pause;
        Run(3);
        EXPECT_EQ(ticks, 3);
    }
    Run(1.02);
    EXPECT_EQ(ticks, 4);
}

TEST_F(Timers, FrameRateIsAveragedOverSeveralSeconds) {
    FPSData::Init();
    // Before anything is measured, the average is 60.
    EXPECT_EQ(FPSData::Instance()->AvgFPS(), 60);
    for (int frame = 0; frame <= 600; ++frame) RunFrame(1.0 / 25);
    EXPECT_EQ(FPSData::Instance()->AvgFPS(), 25);
    EXPECT_NEAR(FPSData::Instance()->CurrentFPS(), 25, 0.01);
    for (int frame = 0; frame < 600; ++frame) RunFrame(1.0 / 90);
    // Frames at 90 per second still give 60, the upper limit of the average.
    EXPECT_EQ(FPSData::Instance()->AvgFPS(), 60);
}

TEST_F(Timers, PostReportsOnlyWhetherItFailed) {
    kit::LocalServer server(
        [](const auto& request) { return kit::LocalServer::Response{request.Target == "/good" ? 204 : 500}; });
    const auto post = [&](const std::string& address) {
        // The task's result is true on failure, so the status 500 and the refused connection both
        // give true and 204 gives false.
        const Task<bool> failed = RestRequestManager::Get().HttpPostReuest(address, R"({"name":"Jörg"})");
        EXPECT_TRUE(RestRequestManager::PostReqObj());
        return Finish(failed);
    };
    EXPECT_FALSE(post(server.Address() + "/good"));
    EXPECT_TRUE(post(server.Address() + "/bad"));
    EXPECT_TRUE(post(kit::LocalServer::ClosedAddress()));
    // The request object exists only while a request is running.
    EXPECT_FALSE(RestRequestManager::PostReqObj());
    // A character outside ASCII is sent as a single question mark.
    EXPECT_EQ(server.Requests().at(0).Body, R"({"name":"J?rg"})");
    EXPECT_EQ(server.Requests().at(0).Headers.at("content-type"), "application/json");
}

}  // namespace
}  // namespace brisklane
