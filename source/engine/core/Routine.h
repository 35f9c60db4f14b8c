#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/core/Await.h"
#include "engine/core/WeakRef.h"

namespace engine {

template <class T>
class Task;
template <class T>
struct AwaitedTask;
struct RoutineRecord;

enum class WaitKind { None, Frame, Seconds, RealSeconds, Condition, FixedStep, EndOfFrame };

struct Wait {
    WaitKind kind;
    double seconds = 0;
    std::function<bool()> condition;
};
inline Wait NextFrame() { return {WaitKind::Frame}; }
// In game time. Takes at least one frame.
inline Wait Seconds(double seconds) { return {WaitKind::Seconds, seconds}; }
inline Wait RealSeconds(double seconds) { return {WaitKind::RealSeconds, seconds}; }
inline Wait FixedStep() { return {WaitKind::FixedStep}; }
// Waits until the frame is drawn. If a routine does this twice in a row, the second wait ends with the next frame.
inline Wait EndOfFrame() { return {WaitKind::EndOfFrame}; }
// Checks the condition once per frame, starting with the next one: `AWAIT(Until([] { return IsReady(); }));`
inline Wait Until(std::function<bool()> condition) { return {WaitKind::Condition, 0, std::move(condition)}; }
inline Wait ToAwait(Wait wait) { return wait; }

// A coroutine that runs over several frames. Start it with Component::StartRoutine, or await it in another routine.
// Take parameters by value, and don't use a lambda with captures, because references and captures may be gone when the
// routine resumes.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }
    explicit operator bool() const { return static_cast<bool>(handle); }

private:
    friend class Routines;
    Handle handle;
};

struct Routine::promise_type : Pooled {
    promise_type() = default;
    // If a routine is a member function of a component, it ends with that component, wherever it was started. SelfOf
    // uses overloads to find out, because g++ 12 rejects a constraint on this constructor for member functions.
    template <class Self, class... Args>
    explicit promise_type(Self&& self, Args&&...) : self(SelfOf(&self)), hasSelf(SelfOf(&self)) {}

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct WaitAwaiter {
        Wait wait;
        bool await_ready() const { return false; }
        void await_suspend(Handle waiting);
        void await_resume() {}
    };
    struct InnerAwaiter {
        Routine inner;
        bool await_ready() const { return !inner; }
        void await_suspend(Handle waiting);
        void await_resume();
    };
    template <class T>
    struct TaskAwaiter : WaitAwaiter {
        Task<T> task;
        explicit TaskAwaiter(Task<T> waited)
            : WaitAwaiter{Until([waited] { return waited.IsDone(); })}, task(std::move(waited)) {}
        bool await_ready() const { return task.IsDone(); }
        T await_resume() { return task.Result(); }
    };
    WaitAwaiter await_transform(Wait wait) { return {std::move(wait)}; }
    InnerAwaiter await_transform(Routine inner) { return {std::move(inner)}; }
    template <class T>
    TaskAwaiter<T> await_transform(const Task<T>& task) {
        return TaskAwaiter<T>(task);
    }
    template <class T>
    void await_transform(const Task<T>&& task) = delete;  // use AWAIT
    template <class T>
    TaskAwaiter<T> await_transform(AwaitedTask<T> awaited) {
        return TaskAwaiter<T>(std::move(awaited.task));
    }

    static WeakRefTarget* SelfOf(WeakRefTarget* self) { return self; }
    static WeakRefTarget* SelfOf(const volatile void*) { return nullptr; }

    WeakRef<WeakRefTarget> self;
    bool hasSelf = false;
    RoutineRecord* record = nullptr;
    Handle outer;
    std::exception_ptr error;
};

// Can still be used after the routine has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(WeakRef<RoutineRecord> record) : record(record) {}
    bool IsRunning() const { return static_cast<bool>(record); }
    // Ends the routine at its next wait. If it is waiting now, it never resumes.
    void Stop();

private:
    WeakRef<RoutineRecord> record;
};

// To start a routine from a component, use Component::StartRoutine.
class Routines {
public:
    // Runs the routine up to its first wait before returning. If `inSteps` is true, its waits end with fixed steps, as
    // described at FixedTime::Start.
    static RoutineHandle Start(const WeakRefTarget* owner, Routine routine, bool inSteps = false);
    static void StopAll(const WeakRefTarget* owner);

    // Resume the routines that are due, in the order in which they were started.
    static void RunFrame();
    static void RunFixedStep();
    static void RunEndOfFrame();
    // Frees the routines that have ended. Never call it from a routine.
    static void Reap();
    static std::size_t Count();

private:
    static void Resume(RoutineRecord& record);
    static void RunWaiting(bool (*isDue)(RoutineRecord&));
};

}  // namespace engine
