#pragma once

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Await.h"
#include "engine/core/Exception.h"
#include "engine/core/MainQueue.h"

namespace engine {

// What all tasks share: done or not, failed or not. Touched on the main thread only.
class TaskState {
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    TaskState& operator=(const TaskState&) = delete;
    ~TaskState();

    bool done = false;
    bool observed = false;
    std::exception_ptr error;

    void Finish();
    // Leaves the last coroutine that waits to the caller, who resumes it instead of returning; a no-operation for none.
    std::coroutine_handle<> FinishAndPassOn();
    void Fail(std::exception_ptr why);
    // Nobody will ever finish it: those who wait are let go.
    void Abandon();
    void WhenDone(std::function<void()> call);
    void Resume(std::coroutine_handle<> waiting);

private:
    struct Waiter {
        std::function<void()> call;
        std::coroutine_handle<> waiting;
    };
    std::vector<Waiter> waiters;
};

template <class T>
struct TypedTaskState : TaskState {
    std::optional<T> value;
};
template <>
struct TypedTaskState<void> : TaskState {};

// Any task, whatever it answers.
class TaskBase {
public:
    bool IsDone() const { return state->done; }
    bool IsFailed() const { return state->done && state->error; }
    bool IsCancelled() const;
    const std::exception_ptr& Error() const {
        state->observed = true;
        return state->error;
    }
    // Called on the main thread; at once when the task is done.
    void WhenDone(std::function<void()> call) const { state->WhenDone(std::move(call)); }

protected:
    explicit TaskBase(std::shared_ptr<TaskState> state) : state(std::move(state)) {}
    std::shared_ptr<TaskState> state;
    template <class>
    friend class Task;
};

template <class T>
struct TaskPromise;

// Work that a service does over several frames. It starts at once, belongs to no object, outlives scenes and
// resumes on the main thread. Copies share one outcome; a failure that nobody looks at is logged.
template <class T = void>
class Task : public TaskBase {
public:
    using promise_type = TaskPromise<T>;
    using State = TypedTaskState<T>;

    explicit Task(std::shared_ptr<State> state) : TaskBase(std::move(state)) {}

    // The answer of a finished task; throws its failure.
    T Result() const {
        state->observed = true;
        if (!state->done) throw InvalidOperationException("The task is not finished.");
        if (state->error) std::rethrow_exception(state->error);
        if constexpr (!std::is_void_v<T>) return *static_cast<const State&>(*state).value;
    }

    struct Awaiter {
        std::shared_ptr<TaskState> state;
        bool await_ready() const { return state->done; }
        void await_suspend(std::coroutine_handle<> waiting) const { state->Resume(waiting); }
        T await_resume() const { return Task(std::static_pointer_cast<State>(state)).Result(); }
    };
    Awaiter operator co_await() const& {
        state->observed = true;
        return {state};
    }
    Awaiter operator co_await() const&& = delete;  // use AWAIT
};

// What AWAIT makes of a task.
template <class T>
struct AwaitedTask {
    Task<T> task;
    typename Task<T>::Awaiter operator co_await() const { return task.operator co_await(); }
};
template <class T>
AwaitedTask<T> ToAwait(Task<T> task) {
    return {std::move(task)};
}

// The other end of a task that is finished by hand, from any thread. The first outcome counts.
template <class T = void>
class TaskSource {
public:
    TaskSource() : end(std::make_shared<End>()) {}

    Task<T> GetTask() const { return Task<T>(end->state); }

    template <class... Value>
    bool SetResult(Value&&... value) const {
        return Claim([state = end->state, ... kept = std::forward<Value>(value)]() mutable {
            if constexpr (!std::is_void_v<T>) state->value.emplace(std::move(kept)...);
            state->Finish();
        });
    }
    bool SetException(std::exception_ptr error) const {
        return Claim([state = end->state, error] { state->Fail(error); });
    }
    bool SetCancelled() const { return SetException(std::make_exception_ptr(TaskCanceledException())); }

private:
    template <class>
    friend struct TaskPromiseBase;
    // Goes to the main thread with an outcome, or without one. The queue may be cleared before it arrives.
    struct Delivery {
        std::shared_ptr<TaskState> state;
        explicit Delivery(std::shared_ptr<TaskState> state) : state(std::move(state)) {}
        ~Delivery() {
            if (!state->done) state->Abandon();
        }
    };
    struct End {
        std::shared_ptr<TypedTaskState<T>> state = std::make_shared<TypedTaskState<T>>();
        std::atomic<bool> claimed = false;
        ~End() {
            if (claimed) return;
            if (MainQueue::IsMainThread())
                state->Abandon();
            else
                MainQueue::Post([lost = std::make_shared<Delivery>(state)] {});
        }
    };
    // For the coroutine, whose outcome stands in the state already.
    std::coroutine_handle<> FinishAndPassOn() const {
        end->claimed = true;
        if (MainQueue::IsMainThread()) return end->state->FinishAndPassOn();
        MainQueue::Post([delivery = std::make_shared<Delivery>(end->state)] { delivery->state->Finish(); });
        return std::noop_coroutine();
    }
    template <class Outcome>
    bool Claim(Outcome outcome) const {
        if (end->claimed.exchange(true)) return false;
        if (MainQueue::IsMainThread())
            outcome();
        else
            MainQueue::Post([outcome = std::move(outcome),
                             delivery = std::make_shared<Delivery>(end->state)]() mutable { outcome(); });
        return true;
    }
    std::shared_ptr<End> end;
};

template <class T>
struct TaskPromiseBase {
    TaskSource<T> source;
    Task<T> get_return_object() { return source.GetTask(); }
    std::suspend_never initial_suspend() { return {}; }
    void unhandled_exception() { Outcome().error = std::current_exception(); }

    // Those who wait go on when nothing of the coroutine is left: not its locals, nor its parameters.
    struct End {
        bool await_ready() const noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) const noexcept {
            const TaskSource<T> source = ended.promise().source;
            ended.destroy();
            return source.FinishAndPassOn();
        }
        void await_resume() const noexcept {}
    };
    End final_suspend() noexcept { return {}; }

protected:
    TypedTaskState<T>& Outcome() { return *source.end->state; }
};
template <class T>
struct TaskPromise : TaskPromiseBase<T> {
    template <class Value>
    void return_value(Value&& value) {
        this->Outcome().value.emplace(std::forward<Value>(value));
    }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    void return_void() {}
};

template <class T>
Task<std::decay_t<T>> FinishedTask(T&& value) {
    TaskSource<std::decay_t<T>> source;
    source.SetResult(std::forward<T>(value));
    return source.GetTask();
}
Task<> FinishedTask();

// Goes on in a later turn of the main thread's queue.
Task<> Yield();
// On real time, whatever the time scale; no time at all passes for 0. Cancelling fails it with TaskCanceledException.
Task<> Delay(double seconds, std::stop_token stop = {});
// Answers which one finished first; of several, the first in the list.
Task<std::size_t> WhenAny(std::vector<TaskBase> tasks);
// Waits for all of them, then throws the first failure in the list, if any.
Task<> WhenAll(std::vector<TaskBase> tasks);

// Finishes delays that are due. Part of every frame.
void RunDelays();
// Lets go of all delays, and with them of the tasks that wait for them.
void ClearDelays();

// Runs a function on a worker thread and brings its answer back. Not started at all if cancelled before its turn.
void PostToWorker(std::function<void()> work);
template <class Function>
auto RunOnWorker(Function function, std::stop_token stop = {}) -> Task<std::invoke_result_t<Function>> {
    using Result = std::invoke_result_t<Function>;
    TaskSource<Result> source;
    PostToWorker([source, function = std::move(function), stop]() mutable {
        if (stop.stop_requested()) {
            source.SetCancelled();
            return;
        }
        try {
            if constexpr (std::is_void_v<Result>) {
                function();
                source.SetResult();
            } else {
                source.SetResult(function());
            }
        } catch (...) {
            source.SetException(std::current_exception());
        }
    });
    return source.GetTask();
}

// A stop source that also stops when its parent does, not the other way round.
class LinkedStopSource {
public:
    explicit LinkedStopSource(std::stop_token parent)
        : link(std::make_shared<std::stop_callback<Stop>>(std::move(parent), Stop{source})) {}
    void Cancel() { source.request_stop(); }
    std::stop_token Token() const { return source.get_token(); }

private:
    struct Stop {
        std::stop_source source;
        void operator()() { source.request_stop(); }
    };
    std::stop_source source;
    std::shared_ptr<std::stop_callback<Stop>> link;
};

}  // namespace engine
