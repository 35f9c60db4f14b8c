/*
 * Runs small start-up trees through the bootstrapper and checks what it reports, in which order
 * and with which times. The trees consist of steps that merely wait for a given time and may then
 * throw, so the course of each run can be worked out by hand. One listener receives progress,
 * analytics and the final report, and turns most of them into short texts that the tests compare.
 * A test fills a tree, starts it through the fixture, lets the simulated frames run, and then
 * looks at the listener, the log and the steps themselves.
 */
#include <gmock/gmock.h>
#include <thread>

#include "foundation/logging/LogChannels.h"
#include "foundation/startup/Bootstrapper.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::ElementsAre;

namespace {

// A step that takes some seconds and then throws its exception, if it has one.
class Step : public IBootstrapExecutable {
public:
    explicit Step(double seconds, std::exception_ptr failure = nullptr, bool stopsOnRequest = false)
        : seconds(seconds), failure(std::move(failure)), stopsOnRequest(stopsOnRequest) {}

    Task<> Execute(const IBootstrapContext& context) override {
        // Both fields are set before the wait, so a test can look at them while the step is still
        // running.
        started = true;
        token = context.Token();
        // A default stop_token can't receive a request, so a step without stopsOnRequest waits for
        // its full time even after a cancellation.
        AWAIT(Delay(seconds, stopsOnRequest ? token : std::stop_token()));
        if (failure) std::rethrow_exception(failure);
    }

    const double seconds;
    const std::exception_ptr failure;
    const bool stopsOnRequest;
    bool started = false;
    // Kept so that a test can see a stop request even on a step that ignores it. Until Execute
    // runs, it is an empty token without a request.
    std::stop_token token;
};

std::shared_ptr<Step> Lasting(double seconds) { return std::make_shared<Step>(seconds); }
template <class Failure>
std::shared_ptr<Step> Failing(double seconds, Failure failure) {
    // The exception is stored with the type Failure, so a test can expect exactly that type when
    // it is rethrown.
    return std::make_shared<Step>(seconds, std::make_exception_ptr(std::move(failure)));
}

// Plays all three listener roles at once. Progress and failures share one list and analytics have
// another, so the order is known within each list, but not between them.
class Listener : public IBootstrapWatcher, public IBootstrapReporter, public IBootstrapAnalytics {
public:
    void OnBootstrapProgress(const BootstrapProgress& progress) override {
        // Gives the total progress, the stage and the progress within it, as in "0.25 S 0.50".
        watched.push_back(
            fmt::format("{:.2f} {} {:.2f}", progress.TotalProgress, progress.StageID, progress.StageProgress));
        // Throws after recording, so the entry is kept even if the call fails.
        if (throws) throw Exception("watcher has failed");
    }
    void OnBootstrapFailure(const BootstrapFailure& failure) override {
        watched.push_back(failure.StageID + "/" + failure.ItemID + " " + Message(failure.Exception));
    }
    void OnBootstrapReport(const BootstrapReport& given) override {
        report = given;
        if (throws) throw Exception("reporter has failed");
    }
    void ReportBootstrapStarted(const std::string& root, std::int32_t time) override {
        posted.push_back(fmt::format("start {} {}", root, time));
        startTime = time;
    }
    void ReportBootstrapStep(const BootstrapStepAnalyticsData& step) override {
        // A step belongs to a sequence or to a stage, and the text shows whichever is set, as in
        // "ROOT/stage S a Completed".
        posted.push_back(fmt::format("{}/{}{} {}", step.Id, step.Sequence ? "sequence " + *step.Sequence : "",
                                     step.Stage ? "stage " + *step.Stage : "", step.Item + " " + step.Status));
        // Steps are found by the name of their item, so a later step with the same name replaces
        // the earlier one.
        steps[step.Item] = step;
    }
    void ReportBootstrapEnd(const std::string& root, std::int32_t time, const std::string& error) override {
        posted.push_back("end " + root + " " + error);
        endTime = time;
    }

    bool throws = false;
    std::vector<std::string> watched;
    std::vector<std::string> posted;
    std::map<std::string, BootstrapStepAnalyticsData> steps;
    int startTime = 0;
    int endTime = 0;
    std::optional<BootstrapReport> report;
};

class BootstrapperTest : public kit::WorldTest {
protected:
    // The bootstrapper is a temporary that is gone when this returns, so a task that is still
    // running has to do without it. The listener is passed three times, once for each of its
    // roles.
    Task<> Execute(const std::function<void(BootstrapSequenceBuilder&)>& fill, std::stop_token stop = {}) {
        const Log logger(std::make_shared<LogChannelConsole>("boot", LogLevel(7)));
        return Bootstrapper(logger, listener, listener, listener)
            .Execute(*BootstrapBuilder::BuildSequential(fill), std::move(stop));
    }
    // Runs the task to its end and describes its error as type and message, as in
    // "FormatException: at once".
    std::string FailureOf(const Task<>& task) {
        RunUntilDone(task);
        return Describe(task.Error());
    }
    const std::shared_ptr<Listener> listener = std::make_shared<Listener>();
};

// Frames take 1/60 s, and each step may take a few frames longer.
constexpr int frames = 100;
// A time may be late by up to 100 ms, which is six frames, but not early: About(5000) accepts 5000
// to 5100.
testing::Matcher<int> About(int milliseconds) {
    return testing::AllOf(testing::Ge(milliseconds), testing::Le(milliseconds + frames));
}
testing::Matcher<Ticks> Lasts(int seconds) {
    return testing::AllOf(testing::Ge(std::chrono::seconds(seconds)),
                          testing::Le(std::chrono::milliseconds(seconds * 1000 + frames)));
}

}  // namespace

TEST_F(BootstrapperTest, TreeKeepsTheOrderOfItsStepsAndNumbersThem) {
    const auto build = [] {
        return BootstrapBuilder::BuildSequential([](BootstrapSequenceBuilder& root) {
            root.AddStage("init",
                          [](BootstrapStageBuilder& init) {
                              init.AddItem("a", Lasting(0));
                              // Without a function to fill it, AddSequence returns the builder of
                              // the new sequence, so b ends up inside "inner". Its weight is 3,
                              // and it waits for the player.
                              init.AddSequence("inner").AddItem("b", Lasting(0), 3, true);
                          })
                .AddSequence("load", [](BootstrapSequenceBuilder& load) { load.AddItem("c", Lasting(0)); });
        });
    };
    // The counter is shared by all trees in the process, and other tests may have moved it, so the
    // expected numbers are relative to it.
    const int last = BootstrapItem::CurrentOrderIndex;
    // The tree has three items. If the counter is at 10, the first tree gets 11 to 13, and the
    // second one starts at 14.
    for (int first : {last + 1, last + 4}) {
        const auto root = build();
        EXPECT_EQ(root->ID, "ROOT");
        ASSERT_EQ(root->Stages.size(), 2u);
        // The pointer casts give null for the wrong kind of node, which the assertion below
        // catches before they are used.
        const auto* init = dynamic_cast<const BootstrapStage*>(root->Stages[0].get());
        const auto* load = dynamic_cast<const BootstrapSequence*>(root->Stages[1].get());
        ASSERT_TRUE(init && load);
        const auto& b = dynamic_cast<const BootstrapItem&>(*init->Stages.at(1)->Stages.at(0));
        EXPECT_EQ(dynamic_cast<const BootstrapItem&>(*init->Stages.at(0)).OrderId, first);
        EXPECT_EQ(b.OrderId, first + 1);
        EXPECT_EQ(b.Contribution, 3u);
        EXPECT_TRUE(b.WaitForUserInput);
        EXPECT_EQ(dynamic_cast<const BootstrapItem&>(*load->Stages.at(0)).OrderId, first + 2);
    }
}

TEST_F(BootstrapperTest, ProgressIsWeightedForTheTreeAndTheStage) {
    Finish(Execute([](BootstrapSequenceBuilder& root) {
        root.AddItem("weightless", Lasting(0), 0);
        root.AddStage("S", [](BootstrapStageBuilder& stage) {
            // b is added first but ends last. The steps of a stage run in parallel, so a is
            // reported before b.
            stage.AddItem("b", Lasting(2));
            stage.AddItem("a", Lasting(1));
        });
        root.AddItem("c", Lasting(0), 2);
    }));
    // The weights are 0, 1, 1 and 2, so 4 in total. After a, 1 of 4 is done and 1 of 2 in the
    // stage; after b, 2 of 4; and c adds the remaining 2.
    EXPECT_THAT(listener->watched, ElementsAre("0.00 ROOT 0.00", "0.25 S 0.50", "0.50 S 1.00", "1.00 ROOT 1.00"));
    EXPECT_THAT(listener->posted,
                ElementsAre(testing::StartsWith("start ROOT "), "ROOT/sequence ROOT weightless Completed",
                            "ROOT/stage S a Completed", "ROOT/stage S b Completed", "ROOT/sequence ROOT c Completed",
                            "end ROOT "));
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(BootstrapperTest, WaitingForThePlayerIsNotCounted) {
    const int start = static_cast<int>(Clock::RealTime() * 1000);
    Finish(Execute([](BootstrapSequenceBuilder& root) {
        root.AddItem("before", Lasting(1));
        root.AddStage("S", [](BootstrapStageBuilder& stage) {
            stage.AddItem("asking", Lasting(5), 1, true);
            stage.AddItem("working", Lasting(2));
        });
        root.AddItem("question", Lasting(4), 1, true);
        root.AddItem("after", Lasting(1));
    }));
    EXPECT_THAT(listener->startTime, About(start));
    // One second for "before" and two for "working". The step beside it that waits for the player
    // adds nothing.
    EXPECT_THAT(listener->steps["working"].TotalTimeMS, About(start + 3000));
    EXPECT_THAT(listener->steps["asking"].TimeMS, About(5000));
    EXPECT_EQ(listener->steps["asking"].TotalTimeMS, 0);
    EXPECT_THAT(listener->steps["after"].TimeMS, About(1000));
    // The run takes 1 + 5 + 4 + 1 = 11 seconds, but only "before", "working" and "after" count: 1
    // + 2 + 1 = 4.
    EXPECT_THAT(listener->steps["after"].TotalTimeMS, About(start + 4000));
    EXPECT_THAT(listener->endTime, About(start + 4000));
}

TEST_F(BootstrapperTest, ReportSumsUpStagesAndSteps) {
    Finish(Execute([](BootstrapSequenceBuilder& root) {
        root.AddStage("S", [](BootstrapStageBuilder& stage) {
            stage.AddItem("two", Lasting(2));
            stage.AddItem("three", Lasting(3));
        });
    }));
    const BootstrapReport& root = listener->report.value();
    EXPECT_FALSE(root.IsParallel);
    // The sum over the direct children: the only one is the stage, which lasts 3 seconds, as long
    // as its slowest step. ElapsedItems adds up the steps below instead, 2 + 3 = 5.
    EXPECT_THAT(root.ElapsedStages, Lasts(3));
    EXPECT_THAT(root.ElapsedItems, Lasts(5));
    const auto& stage = std::get<BootstrapReport>(root.Stages.at(0));
    EXPECT_TRUE(stage.IsParallel);
    EXPECT_EQ(stage.State, BootstrapState::Completed);
    EXPECT_THAT(stage.Elapsed, Lasts(3));
    // The children of the stage are the steps themselves, so here both sums are 5, although the
    // stage takes 3 seconds.
    EXPECT_THAT(stage.ElapsedStages, Lasts(5));
    EXPECT_THAT(stage.ElapsedItems, Lasts(5));
    EXPECT_THAT(std::get<BootstrapItemReport>(stage.Stages.at(1)).TotalTimeWithoutUserInput, Lasts(3));
}

TEST_F(BootstrapperTest, FailedStepRequestsParallelOnesToStop) {
    const auto stubborn = Lasting(5);
    const auto obedient = std::make_shared<Step>(5, nullptr, true);
    const auto next = Lasting(0);
    const Task<> running = Execute([&](BootstrapSequenceBuilder& root) {
        root.AddStage("S", [&](BootstrapStageBuilder& stage) {
            stage.AddItem("gdpr", Failing(1, InvalidOperationException("x")));
            stage.AddItem("stubborn", stubborn);
            stage.AddItem("obedient", obedient);
        });
        root.AddItem("next", next);
    });
    // Stops just before the failure at 1 second, to show that nothing is cancelled earlier. The
    // next 0.2 seconds go past it.
    Run(0.9);
    EXPECT_FALSE(running.IsDone());
    EXPECT_FALSE(stubborn->token.stop_requested());
    Run(0.2);
    // The whole start-up ends with the failure and doesn't wait for the stubborn step, which still
    // has about 4 seconds left.
    ASSERT_TRUE(running.IsDone());
    EXPECT_THROW(running.Result(), InvalidOperationException);
    EXPECT_TRUE(stubborn->token.stop_requested());
    EXPECT_EQ(listener->posted.back(), "end ROOT gdpr,InvalidOperationException,x");
    EXPECT_EQ(listener->report->State, BootstrapState::Failed);
    EXPECT_EQ(std::get<BootstrapReport>(listener->report->Stages[0]).State, BootstrapState::Failed);
    // The step after the failed stage isn't started, but it is still listed in the report.
    EXPECT_EQ(std::get<BootstrapItemReport>(listener->report->Stages[1]).State, BootstrapState::Pending);
    EXPECT_EQ(listener->steps["obedient"].Status, "Failed");
    EXPECT_EQ(log.Count("boot: Error while executing item gdpr, error was: InvalidOperationException: x"), 1);
    EXPECT_EQ(log.Count("boot: Executing of obedient was cancelled"), 1);
    // The cancellation of the obedient step is logged too, but not as an error.
    EXPECT_EQ(log.Errors().size(), 1u);

    // The stubborn step runs on to its end at 5 seconds, and its completion is still posted after
    // the end of the start-up.
    Run(5);
    EXPECT_EQ(listener->posted.back(), "ROOT/stage S stubborn Completed");
    EXPECT_THAT(listener->steps["stubborn"].TimeMS, About(5000));
    // Failed and cancelled steps add no progress. Only the stubborn one counts: 1 of 3 in the
    // stage, and 1 of 4 with "next".
    EXPECT_THAT(listener->watched, ElementsAre("S/gdpr x", "S/obedient A task was canceled.", "0.25 S 0.33"));
    EXPECT_FALSE(next->started);
}

TEST_F(BootstrapperTest, StepFailsIfItThrowsImmediately) {
    struct Broken : IBootstrapExecutable {
        // This isn't a coroutine, so the exception leaves the call itself instead of being stored
        // in a task. The step beside it must start nevertheless.
        Task<> Execute(const IBootstrapContext&) override { throw FormatException("at once"); }
    };
    const auto beside = Lasting(0);
    EXPECT_EQ(FailureOf(Execute([&](BootstrapSequenceBuilder& root) {
                  root.AddStage("S", [&](BootstrapStageBuilder& stage) {
                      stage.AddItem("broken", std::make_shared<Broken>());
                      stage.AddItem("beside", beside);
                  });
              })),
              "FormatException: at once");
    EXPECT_TRUE(beside->started);
}

TEST_F(BootstrapperTest, CancelledStartUpStartsNoMoreSteps) {
    std::stop_source stop;
    const auto first = Lasting(1);
    const auto second = Lasting(0);
    const auto fill = [&](BootstrapSequenceBuilder& root) {
        root.AddItem("first", first);
        root.AddSequence("later").AddItem("second", second);
    };
    const Task<> running = Execute(fill, stop.get_token());
    // The first step is already running by now and goes on to its end. The request takes effect at
    // the sequence "later", which is therefore named in the error.
    stop.request_stop();
    RunUntilDone(running);
    EXPECT_TRUE(running.IsCancelled());
    EXPECT_EQ(listener->steps["first"].Status, "Completed") << "it ignores its token";
    EXPECT_EQ(listener->posted.back(), "end ROOT later,OperationCanceledException,The operation was canceled.");

    listener->posted.clear();
    first->started = false;
    // With a token that is already stopped, the task is cancelled at once, without a single frame,
    // and no start is posted.
    EXPECT_TRUE(Execute(fill, stop.get_token()).IsCancelled());
    EXPECT_THAT(listener->posted, ElementsAre("end ROOT ROOT,OperationCanceledException,The operation was canceled."));
    EXPECT_FALSE(first->started || second->started);
}

TEST_F(BootstrapperTest, StartUpFailsOnOtherThreads) {
    std::optional<Task<>> running;
    // Only the call happens on the other thread. The join makes sure that the task is there before
    // the main thread looks at it.
    std::thread([&] {
        running = Execute([](BootstrapSequenceBuilder& root) { root.AddItem("a", Lasting(0)); });
    }).join();
    EXPECT_EQ(FailureOf(*running), "Exception: Bootstrapper must be executed on the main thread");
    EXPECT_THAT(listener->posted,
                ElementsAre("end ROOT ROOT,Exception,Bootstrapper must be executed on the main thread"));
}

TEST_F(BootstrapperTest, ListenersCannotBreakTheStartUp) {
    listener->throws = true;
    Finish(Execute([](BootstrapSequenceBuilder& root) { root.AddItem("a", Lasting(0)); }));
    // Each exception makes two log entries, a heading and the error itself. The single step causes
    // one progress call, and the run one report.
    EXPECT_THAT(log.Errors(),
                ElementsAre("boot: Exception while reporting progress to watcher:", "Exception: watcher has failed",
                            "boot: Exception while sending reporting:", "Exception: reporter has failed"));
}
