/*
 * Completes tasks and wakes whoever waits for them. A TaskState keeps its waiters, either
 * callbacks or suspended coroutines, and completion handles them once, in the order in which they
 * were added. Delays build on this with a list that RunDelays checks against real time, and
 * WhenAny and WhenAll do so with callbacks on other tasks. PostToWorker is separate: it queues
 * work for threads that share one lock.
 */
#include "engine/core/Task.h"

#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>

#include "engine/core/BackgroundThreads.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine {

namespace {

bool IsCancellation(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const OperationCanceledException&) {
        return true;
    } catch (...) {
    }
    return false;
}

}  // namespace

// Don't log cancelled tasks, because the caller cancelled them on purpose.
TaskState::~TaskState() {
    if (error && !observed && !IsCancellation(error))
        LogError("A task failed and nobody waited for it: {}", Describe(error));
}

void TaskState::Finish() { FinishAndTransfer().resume(); }

// Takes the waiters out first and holds each coroutine back until the next waiter's turn. With
// coroutine A, a callback and coroutine B, A resumes, the callback runs, and B is returned for the
// caller to resume.
std::coroutine_handle<> TaskState::FinishAndTransfer() {
    done = true;
    std::coroutine_handle<> last = std::noop_coroutine();
    for (Waiter& waiter : std::exchange(waiters, {})) {
        std::exchange(last, std::noop_coroutine()).resume();
        if (waiter.waiting)
            last = waiter.waiting;
        else
            CatchAndLog("end of a task", [&waiter] { waiter.call(); });
    }
    return last;
}

void TaskState::Fail(std::exception_ptr why) {
    error = std::move(why);
    Finish();
}

void TaskState::Abandon() {
    for (Waiter& waiter : std::exchange(waiters, {}))
        if (waiter.waiting) waiter.waiting.destroy();
}

// After completion the callback runs at once, and its exceptions reach the caller instead of the
// log.
void TaskState::WhenDone(std::function<void()> call) {
    if (done)
        call();
    else
        waiters.push_back({std::move(call), {}});
}

// The caller must check that the task isn't done yet, because waiters are only handled on
// completion.
void TaskState::Resume(std::coroutine_handle<> waiting) { waiters.push_back({{}, waiting}); }

bool TaskBase::IsCancelled() const { return IsFailed() && IsCancellation(state->error); }

Task<> FinishedTask() {
    TaskSource<> source;
    source.SetResult();
    return source.GetTask();
}

Task<> Yield() {
    TaskSource<> source;
    MainQueue::Post([source] { source.SetResult(); });
    return source.GetTask();
}

namespace {

struct PendingDelay {
    double until;
    TaskSource<> source;
    std::unique_ptr<std::stop_callback<std::function<void()>>> onStop;
};
std::list<PendingDelay> delays;

}  // namespace

Task<> Delay(double seconds, std::stop_token stop) {
    TaskSource<> source;
    Task<> task = source.GetTask();
    if (stop.stop_requested())
        source.SetCancelled();
    else if (seconds <= 0)
        source.SetResult();
    else {
        delays.push_back({Clock::RealTime() + seconds, source, nullptr});
        if (stop.stop_possible())
            delays.back().onStop = std::make_unique<std::stop_callback<std::function<void()>>>(
                std::move(stop), [source] { source.SetCancelled(); });
    }
    return task;
}

void RunDelays() {
    const double now = Clock::RealTime();
    // Due delays leave the shared list first, because code that waits for them may call Delay or
    // ClearDelays.
    std::list<PendingDelay> due;
    for (auto delay = delays.begin(); delay != delays.end();) {
        // Splicing moves the node to the other list, so its successor must be read before.
        const auto next = std::next(delay);
        if (delay->until <= now || delay->source.GetTask().IsDone()) due.splice(due.end(), delays, delay);
        delay = next;
    }
    due.sort([](const PendingDelay& a, const PendingDelay& b) { return a.until < b.until; });
    for (PendingDelay& delay : due) delay.source.SetResult();
}

void ClearDelays() { std::exchange(delays, {}); }

Task<std::size_t> WhenAny(std::vector<TaskBase> tasks) {
    TaskSource<std::size_t> source;
    for (std::size_t index = 0; index < tasks.size(); ++index) {
        tasks[index].Error();  // leave errors to the caller, who may ignore those of the slower tasks
        tasks[index].WhenDone([source, index] { source.SetResult(index); });
    }
    return source.GetTask();
}

Task<> WhenAll(std::vector<TaskBase> tasks) {
    TaskSource<> source;
    auto left = std::make_shared<std::size_t>(tasks.size());
    auto all = std::make_shared<std::vector<TaskBase>>(std::move(tasks));
    // Runs after the last task has ended, so the error it reports is the first in the list, not
    // the first in time.
    const auto finish = [source, all] {
        for (const TaskBase& task : *all)
            if (task.IsFailed()) {
                source.SetException(task.Error());
                return;
            }
        source.SetResult();
    };
    if (all->empty()) finish();
    for (std::size_t index = 0; index < all->size(); ++index) {
        (*all)[index].Error();  // only the first error is thrown
        (*all)[index].WhenDone([left, finish] {
            if (--*left == 0) finish();
        });
    }
    return source.GetTask();
}

namespace {

// Up to eight threads for files and images. They complete all posted work before the process exits.
class Workers {
public:
    void Post(std::function<void()> work) {
        std::unique_lock guard(lock);
        jobs.push_back({std::move(work), std::make_unique<MainQueue::OutsideWork>()});
        // Idle threads may already have been woken for earlier jobs, so their number is compared
        // with the queue: with one idle thread and two jobs, another thread starts.
        if (idle < static_cast<int>(jobs.size()) && threads < 8 &&
            BackgroundThreads::Begin(BackgroundThreads::Workers, [this](std::stop_token stop) { Run(stop); }))
            ++threads;
        // Without a thread, the caller does the work itself before Post returns.
        if (threads == 0)
            DoNext(guard);
        else
            posted.notify_one();
    }

private:
    struct Job {
        std::function<void()> work;
        std::unique_ptr<MainQueue::OutsideWork> mark;
    };
    void Run(std::stop_token stop) {
        // Declared before the guard, because its callback takes the lock and runs right here if a
        // stop was already requested.
        const std::stop_callback wakeAtEnd(stop, [this] {
            const std::lock_guard guard(lock);
            posted.notify_all();
        });
        std::unique_lock guard(lock);
        for (;;) {
            ++idle;
            posted.wait(guard, [&] { return !jobs.empty() || stop.stop_requested(); });
            --idle;
            // Queued jobs are done even after a stop request. A thread leaves only when none are
            // left.
            if (jobs.empty()) {
                --threads;
                return;
            }
            DoNext(guard);
        }
    }
    // Needs the lock held and returns with it held. The job is destroyed before relocking, so what
    // it captured is released without the lock.
    void DoNext(std::unique_lock<std::mutex>& guard) {
        {
            Job job = std::move(jobs.front());
            jobs.pop_front();
            guard.unlock();
            CatchAndLog("worker", [&job] { job.work(); });
        }
        guard.lock();
    }

    std::mutex lock;
    std::condition_variable posted;
    std::deque<Job> jobs;
    int idle = 0;
    int threads = 0;
};

}  // namespace

void PostToWorker(std::function<void()> work) {
    static Workers& workers = *new Workers;
    workers.Post(std::move(work));
}

}  // namespace engine
