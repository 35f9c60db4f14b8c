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

// Main thread only.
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
    // Like Finish, but doesn't resume the last waiting coroutine. Returns it to the caller, who passes control to it.
    // Returns a no-op coroutine if none is waiting.
    std::coroutine_handle<> FinishAndTransfer();
    void Fail(std::exception_ptr why);
    // Destroys the waiting coroutines, because the task will never finish.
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

class TaskBase {
public:
    bool IsDone() const { return state->done; }
    bool IsFailed() const { return state->done && state->error; }
    bool IsCancelled() const;
    const std::exception_ptr& Error() const {
        state->observed = true;
        return state->error;
    }
    // Calls the function on the main thread, or at once if the task is done already.
    void WhenDone(std::function<void()> call) const { state->WhenDone(std::move(call)); }

protected:
    explicit TaskBase(std::shared_ptr<TaskState> state) : state(std::move(state)) {}
    std::shared_ptr<TaskState> state;
    template <class>
    friend class Task;
};

template <class T>
struct TaskPromise;

// Work that takes several frames. A task starts at once, belongs to no object, and is not stopped when the scene
// changes. It resumes on the main thread. Copies share one result. If a task fails and nobody checks its result, the
// exception is logged.
//
// A component may be destroyed while it waits for a reply, and the compiler doesn't warn if you use it afterwards. Use
// - `WhenDone` with a `WeakRef`, if a single call follows, such as one that shows everything again.
// - a `Routine` for several steps in a popup. It ends with the popup. It continues only after all replies of a frame
//   have arrived, and a later one may have replaced the data of a manager. So use the task's result if it has one.
// - a static function that returns a task and takes a `WeakRef`, if the steps must go on without the component. Rows
//   and tabs need it, too, because a `Routine` ends when they are hidden.
// - a free function, if nothing on screen needs the reply.
template <class T = void>
class Task : public TaskBase {
public:
    using promise_type = TaskPromise<T>;
    using State = TypedTaskState<T>;

    explicit Task(std::shared_ptr<State> state) : TaskBase(std::move(state)) {}

    // Never waits: throws InvalidOperationException if the task isn't done. If it failed, throws its exception.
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

// Allows AWAIT to await a temporary task.
template <class T>
struct AwaitedTask {
    Task<T> task;
    typename Task<T>::Awaiter operator co_await() const { return task.operator co_await(); }
};
template <class T>
AwaitedTask<T> ToAwait(Task<T> task) {
    return {std::move(task)};
}

// Finishes a task by hand, from any thread. Only the first result counts: later calls return false. If all copies are
// destroyed without a result, the coroutines that wait for the task are destroyed, too.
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
    // Carries a result to the main thread. If the main queue is cleared before it arrives, or if there is no result,
    // abandons the task.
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
    // For the coroutine of a task, which has already stored its result in the state.
    std::coroutine_handle<> FinishAndTransfer() const {
        end->claimed = true;
        if (MainQueue::IsMainThread()) return end->state->FinishAndTransfer();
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

    // Resumes the waiting coroutines only after this one is destroyed, with all its parameters and local variables.
    struct End {
        bool await_ready() const noexcept { return false; }
        // Not inlined, because some versions of clang then keep `source` in the coroutine that is destroyed here.
        template <class Promise>
        [[gnu::noinline]] std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) const noexcept {
            const TaskSource<T> source = ended.promise().source;
            ended.destroy();
            return source.FinishAndTransfer();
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

// Finishes when the main queue runs next.
Task<> Yield();
// Waits in real time, even while the game is paused. Finishes at once if `seconds` is 0. If `stop` is requested, the
// task fails with TaskCanceledException.
Task<> Delay(double seconds, std::stop_token stop = {});
// Returns the index of the task that finishes first. If several are done already, returns the lowest index.
Task<std::size_t> WhenAny(std::vector<TaskBase> tasks);
// Waits for all tasks. If some of them failed, throws the exception of the first one in the list.
Task<> WhenAll(std::vector<TaskBase> tasks);

void RunDelays();
// Drops all delays, and destroys the coroutines that wait for them.
void ClearDelays();

// Runs a function on a worker thread. RunOnWorker also returns its result. If `stop` is requested before the function
// starts, it never runs.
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

// A stop source that also stops when its parent stops. Stopping it doesn't stop the parent.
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
