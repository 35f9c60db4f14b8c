#include "foundation/startup/Bootstrapper.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>

#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

const OnProcessReset forget([] { Bootstrapper::Analytics.reset(); });

Ticks Since(double start) { return ToTicks(Clock::RealTime() - start); }

std::int32_t ToMilliseconds(Ticks time) {
    return static_cast<std::int32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count());
}

struct Node {
    enum class Kind { Sequence, Stage, Item };

    Kind kind = Kind::Item;
    std::string id;
    Node* parent = nullptr;  // `nullptr` for the root
    std::vector<Node> children;

    // The weight of the step, or the total weight of all steps below this node.
    std::uint32_t weight = 0;
    std::uint32_t finishedWeight = 0;

    BootstrapState state = BootstrapState::Pending;
    Ticks elapsed{};
    Ticks ElapsedNonUserInputTime{};
    Ticks TotalNonUserInputTime{};

    BootstrapItem::Callable execute;
    bool waitsForUser = false;
    std::int32_t orderId = 0;

    float Progress() const {
        return weight == 0 ? 0 : std::min(1.0f, static_cast<float>(finishedWeight) / static_cast<float>(weight));
    }
};

void Prepare(Node& node, const IBootstrapStage& built) {
    node.id = built.ID;
    if (const auto* item = dynamic_cast<const BootstrapItem*>(&built)) {
        node.weight = item->Contribution;
        node.execute = item->Func;
        node.waitsForUser = item->WaitForUserInput;
        node.orderId = item->OrderId;
        return;
    }
    node.kind = dynamic_cast<const BootstrapStage*>(&built) ? Node::Kind::Stage : Node::Kind::Sequence;
    node.children.resize(built.Stages.size());
    for (std::size_t index = 0; index < node.children.size(); ++index) {
        Node& child = node.children[index];
        child.parent = &node;
        Prepare(child, *built.Stages[index]);
        node.weight += child.weight;
    }
}

BootstrapReport MakeReport(const Node& node) {
    BootstrapReport report{.ID = node.id,
                           .IsParallel = node.kind == Node::Kind::Stage,
                           .State = node.state,
                           .Elapsed = node.elapsed,
                           .ElapsedWithoutUserInput = node.ElapsedNonUserInputTime,
                           .TotalTimeWithoutUserInput = node.TotalNonUserInputTime};
    for (const Node& child : node.children) {
        report.ElapsedStages += child.elapsed;
        if (child.kind == Node::Kind::Item) {
            report.ElapsedItems += child.elapsed;
            report.Stages.push_back(BootstrapItemReport{child.id, child.state, child.elapsed,
                                                        child.ElapsedNonUserInputTime, child.TotalNonUserInputTime});
        } else {
            BootstrapReport below = MakeReport(child);
            report.ElapsedItems += below.ElapsedItems;
            report.Stages.push_back(std::move(below));
        }
    }
    return report;
}

struct StepContext : IBootstrapContext {
    explicit StepContext(std::stop_token token) : token(std::move(token)) {}
    std::stop_token Token() const override { return token; }
    const std::stop_token token;
};

struct Failure {
    const Node* where;
    std::exception_ptr error;
};
using Outcome = std::optional<Failure>;

}  // namespace

struct Bootstrapper::Listeners {
    Log logger;
    std::shared_ptr<IBootstrapWatcher> watcher;
    std::shared_ptr<IBootstrapReporter> reporter;
    std::shared_ptr<IBootstrapAnalytics> analytics;
    Ticks startTime{};  // start of the latest start-up, since the app was started
};

// One run of a tree. Exists until all of its steps have ended.
class Bootstrapper::Run : public std::enable_shared_from_this<Run> {
public:
    Run(std::shared_ptr<Listeners> listeners, const BootstrapSequence& tree) : listeners(std::move(listeners)) {
        Prepare(root, tree);
    }

    Task<> Execute(std::stop_token stop, bool onMainThread) {
        const auto alive = shared_from_this();
        mayStart = onMainThread;
        const Outcome failure = AWAIT(ExecuteNode(root, Ticks(0), std::move(stop)));
        ReportEnd(failure);
        if (failure) std::rethrow_exception(failure->error);
    }

private:
    // These functions return the first failure. `before` is how long the start-up has taken so far, without waiting for
    // the player.
    Task<Outcome> ExecuteNode(Node& node, Ticks before, std::stop_token stop) {
        switch (node.kind) {
            case Node::Kind::Sequence:
                return ExecuteSequence(node, before, std::move(stop));
            case Node::Kind::Stage:
                return ExecuteStage(node, before, std::move(stop));
            default:
                return ExecuteItem(node, before, std::move(stop));
        }
    }

    Task<Outcome> ExecuteSequence(Node& node, Ticks before, std::stop_token stop) {
        const auto alive = shared_from_this();
        const double start = Clock::RealTime();
        Outcome failure = Begin(node, stop);
        if (!failure) node.ElapsedNonUserInputTime = Since(start);
        for (Node& child : node.children) {
            if (failure) break;
            failure = AWAIT(ExecuteNode(child, before + node.ElapsedNonUserInputTime, stop));
            if (!failure) node.ElapsedNonUserInputTime += child.ElapsedNonUserInputTime;
        }
        End(node, before, start, failure);
        co_return failure;
    }

    Task<Outcome> ExecuteStage(Node& node, Ticks before, std::stop_token stop) {
        const auto alive = shared_from_this();
        const double start = Clock::RealTime();
        LinkedStopSource stage(stop);
        std::vector<const Node*> unfinished;
        std::vector<Task<Outcome>> running;
        std::optional<Ticks> waitsForUserSince;
        const auto stopWatch = [&] {
            const auto waits = [](const Node* child) { return child->waitsForUser; };
            if (!waitsForUserSince && std::ranges::all_of(unfinished, waits)) waitsForUserSince = Since(start);
        };

        Outcome failure = Begin(node, stop);
        if (!failure) {
            for (Node& child : node.children) {
                unfinished.push_back(&child);
                running.push_back(ExecuteNode(child, before + Since(start), stage.Token()));
            }
            stopWatch();
        }
        while (!failure && !running.empty()) {
            const auto index = static_cast<std::ptrdiff_t> AWAIT(WhenAny({running.begin(), running.end()}));
            failure = running[index].Result();
            if (failure) break;
            running.erase(running.begin() + index);
            unfinished.erase(unfinished.begin() + index);
            stopWatch();
        }
        if (failure) stage.Cancel();
        node.ElapsedNonUserInputTime = waitsForUserSince.value_or(Since(start));
        End(node, before, start, failure);
        co_return failure;
    }

    Task<Outcome> ExecuteItem(Node& item, Ticks before, std::stop_token stop) {
        const auto alive = shared_from_this();
        const double start = Clock::RealTime();
        const StepContext context(std::move(stop));
        Outcome failure;
        try {
            const Task<> work = item.execute(context);
            AWAIT(Yield());
            co_await work;
        } catch (...) {
            failure = {&item, std::current_exception()};
        }
        End(item, before, start, failure);
        if (failure) {
            LogFailure(*failure);
            NotifyFailure(*failure);
        } else {
            for (Node* above = item.parent; above; above = above->parent) above->finishedWeight += item.weight;
            NotifyProgress(item);
        }
        try {
            ReportStep(item);
        } catch (...) {
            if (!failure) failure = {&item, std::current_exception()};
        }
        co_return failure;
    }

    // Returns a failure if a sequence or stage must not start.
    Outcome Begin(const Node& node, const std::stop_token& stop) {
        try {
            if (stop.stop_requested()) throw OperationCanceledException("The operation was canceled.");
            if (!mayStart) throw Exception("Bootstrapper must be executed on the main thread");
            if (&node == &root) {
                listeners->startTime = ToTicks(Clock::RealTime());
                if (listeners->analytics)
                    listeners->analytics->ReportBootstrapStarted(root.id, ToMilliseconds(listeners->startTime));
            }
            return {};
        } catch (...) {
            return Failure{&node, std::current_exception()};
        }
    }

    static void End(Node& node, Ticks before, double start, const Outcome& failure) {
        node.state = failure ? BootstrapState::Failed : BootstrapState::Completed;
        node.elapsed = Since(start);
        if (node.kind == Node::Kind::Item) node.ElapsedNonUserInputTime = node.waitsForUser ? Ticks(0) : node.elapsed;
        node.TotalNonUserInputTime = before + node.ElapsedNonUserInputTime;
    }

    void LogFailure(const Failure& failure) const {
        try {
            std::rethrow_exception(failure.error);
        } catch (const TaskCanceledException&) {
            listeners->logger.Warning("Executing of " + failure.where->id + " was cancelled");
        } catch (...) {
            listeners->logger.ErrorFormat("Error while executing item {}, error was: {}", failure.where->id,
                                          Describe(failure.error));
        }
    }

    void NotifyProgress(const Node& item) const {
        const Node& parent = *item.parent;
        Guard("Exception while reporting progress to watcher:", [&] {
            if (listeners->watcher)
                listeners->watcher->OnBootstrapProgress({root.Progress(), parent.id, parent.Progress()});
        });
    }
    void NotifyFailure(const Failure& failure) const {
        Guard("Exception while reporting failure to watcher:", [&] {
            if (listeners->watcher)
                listeners->watcher->OnBootstrapFailure({failure.where->parent->id, failure.where->id, failure.error});
        });
    }

    void ReportStep(const Node& item) const {
        if (!listeners->analytics) return;
        BootstrapStepAnalyticsData data{
            .Id = root.id,
            .Item = item.id,
            .Status = boost::describe::enum_to_string(item.state, ""),
            .TimeMS = ToMilliseconds(item.elapsed),
            .TotalTimeMS = item.waitsForUser ? 0 : SinceAppStart(item.TotalNonUserInputTime),
            .OrderId = item.orderId};
        (item.parent->kind == Node::Kind::Stage ? data.Stage : data.Sequence) = item.parent->id;
        listeners->analytics->ReportBootstrapStep(data);
    }

    void ReportEnd(const Outcome& failure) const {
        if (listeners->analytics) {
            const std::string error =
                failure ? fmt::format("{},{},{}", failure->where->id, TypeName(failure->error), Message(failure->error))
                        : "";
            listeners->analytics->ReportBootstrapEnd(root.id, SinceAppStart(root.ElapsedNonUserInputTime), error);
        }
        Guard("Exception while sending reporting:", [&] {
            if (listeners->reporter) listeners->reporter->OnBootstrapReport(MakeReport(root));
        });
    }

    std::int32_t SinceAppStart(Ticks time) const { return ToMilliseconds(listeners->startTime + time); }

    // Logs exceptions of listeners, because they must not make the start-up fail.
    template <class Call>
    void Guard(const char* message, Call call) const {
        try {
            call();
        } catch (...) {
            listeners->logger.Error(message);
            listeners->logger.Exception(std::current_exception());
        }
    }

    const std::shared_ptr<Listeners> listeners;
    Node root;
    bool mayStart = true;
};

Bootstrapper::Bootstrapper(Log logger, std::shared_ptr<IBootstrapWatcher> watcher,
                           std::shared_ptr<IBootstrapReporter> reporter, std::shared_ptr<IBootstrapAnalytics> analytics)
    : listeners(std::make_shared<Listeners>(
          Listeners{std::move(logger), std::move(watcher), std::move(reporter), std::move(analytics)})) {}

Task<> Bootstrapper::Execute(const BootstrapSequence& tree, std::stop_token stop) {
    const auto run = std::make_shared<Run>(listeners, tree);
    if (MainQueue::IsMainThread()) return run->Execute(std::move(stop), true);

    // Report the failure on the main thread, because tasks and listeners belong to it.
    const TaskSource<> refused;
    MainQueue::Post([run, stop, refused] {
        const Task<> ended = run->Execute(stop, false);
        refused.SetException(ended.Error());
    });
    return refused.GetTask();
}

}  // namespace brisklane
