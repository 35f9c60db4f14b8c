/*
 * Runs coroutines that pause over several frames or fixed steps. Start puts a routine in a record
 * and resumes it up to its first wait. There, await_suspend notes in the record when it may go on,
 * and the three Run functions scan the records and resume those that are due. An awaited inner
 * routine shares the record of its outer one, and the current handle tells Resume which of them to
 * continue. Ending a routine only marks its record. Reap frees it later, so a routine can be
 * stopped while it is on the call stack.
 */
#include "engine/core/Routine.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"

namespace engine {

struct RoutineRecord : WeakRefTarget {
    const WeakRefTarget* owner = nullptr;
    // Owns the outermost coroutine. Awaited inner ones live in the frames of those that await
    // them, so destroying this destroys the whole chain.
    Routine root;
    Routine::Handle current;
    Wait wait{WaitKind::None};
    double until = 0;
    long startFrame = 0;
    long startPhase = 0;
    // If true, all waits end with a fixed step, not only those for FixedStep().
    bool inSteps = false;
    long untilStep = 0;
    int running = 0;
    bool entered = false;  // has just started to await an inner routine
    bool ended = false;

    bool EndsWithStep() const { return inSteps || wait.kind == WaitKind::FixedStep; }
    void End() {
        ended = true;
        Expire();
    }
};

namespace {

// No routine waits for an earlier step.
long nextDueStep = 0;
long endPhases = 0;

// Never destroyed, because the process may exit in the middle of a routine.
auto& records = *new std::vector<std::unique_ptr<RoutineRecord>>;
auto& ended = *new std::vector<std::unique_ptr<RoutineRecord>>;

}  // namespace

void Routine::promise_type::WaitAwaiter::await_suspend(Handle waiting) {
    RoutineRecord& record = *waiting.promise().record;
    record.wait = std::move(wait);
    record.startFrame = Clock::Frame();
    record.startPhase = endPhases;
    // At step 100, a wait that lasts 30 steps ends at step 130, and a wait for a frame or a
    // condition gets step 101.
    if (record.EndsWithStep()) {
        const bool lasts = record.wait.kind == WaitKind::Seconds || record.wait.kind == WaitKind::RealSeconds;
        record.untilStep = FixedTime::Now() + (lasts ? FixedTime::StepsIn(record.wait.seconds) : 1);
        nextDueStep = std::min(nextDueStep, record.untilStep);
    }
    if (record.wait.kind == WaitKind::Seconds) record.until = Clock::GameTime() + record.wait.seconds;
    if (record.wait.kind == WaitKind::RealSeconds) record.until = Clock::RealTime() + record.wait.seconds;
}

// Only makes the inner routine current. The loop in Resume starts it after this returns, so deep
// nesting doesn't deepen the call stack.
void Routine::promise_type::InnerAwaiter::await_suspend(Handle waiting) {
    RoutineRecord* record = waiting.promise().record;
    promise_type& promise = inner.handle.promise();
    promise.record = record;
    promise.outer = waiting;
    record->current = inner.handle;
    record->entered = true;
}

void Routine::promise_type::InnerAwaiter::await_resume() {
    if (inner && inner.handle.promise().error) std::rethrow_exception(inner.handle.promise().error);
}

void RoutineHandle::Stop() {
    if (RoutineRecord* running = record.Get()) running->End();
}

void Routines::Resume(RoutineRecord& record) {
    record.wait = {WaitKind::None};
    ++record.running;
    // A routine that stops itself still runs up to its next wait, even if it returns to an outer routine before that.
    for (;;) {
        const Routine::Handle step = record.current;
        Routine::promise_type& promise = step.promise();
        // The reference is also empty in routines without a component, so hasSelf tells them
        // apart. If the component is gone, the outer routines end too.
        if (promise.hasSelf && !promise.self) {
            record.End();
            break;
        }
        record.entered = false;
        step.resume();
        if (!step.done()) {
            // Goes on at once with an inner routine that was just awaited, unless the routine was
            // stopped meanwhile.
            if (record.entered && !record.ended) continue;
            break;
        }
        // The outer routine resumes in the same pass, and its await_resume rethrows an error of
        // the inner one.
        if (promise.outer) {
            record.current = promise.outer;
            continue;
        }
        if (promise.error) LogError("A routine ended early: {}", Describe(promise.error));
        record.End();
        break;
    }
    --record.running;
}

RoutineHandle Routines::Start(const WeakRefTarget* owner, Routine routine, bool inSteps) {
    if (!routine) return {};
    // Don't clear the memory first, because all members have an initial value.
    auto made = std::make_unique_for_overwrite<RoutineRecord>();
    RoutineRecord& record = *made;
    record.owner = owner;
    record.inSteps = inSteps;
    // Read the handle before the move below empties `routine`. The promise needs its record before
    // Resume, because await_suspend uses it.
    record.current = routine.handle;
    record.current.promise().record = &record;
    record.root = std::move(routine);
    records.push_back(std::move(made));
    const RoutineHandle handle{WeakRef<RoutineRecord>(&record)};
    Resume(record);
    return handle;
}

void Routines::StopAll(const WeakRefTarget* owner) {
    for (const auto& record : records)
        if (!record->ended && record->owner == owner) record->End();
}

void Routines::RunWaiting(bool (*isDue)(RoutineRecord&)) {
    // Skip routines that are started during this loop. Their turn comes next time.
    const std::size_t count = records.size();
    for (std::size_t index = 0; index < count; ++index) {
        // The reference stays valid if Resume starts routines, because growing the vector moves
        // only the pointers.
        RoutineRecord& record = *records[index];
        if (!record.ended && record.running == 0 && isDue(record)) Resume(record);
    }
}

static bool IsMet(RoutineRecord& record) {
    try {
        return record.wait.condition();
    } catch (...) {
        LogCurrentException("condition of a routine");
        record.End();
        return false;
    }
}

void Routines::RunFrame() {
    RunWaiting([](RoutineRecord& record) {
        if (record.inSteps || record.startFrame >= Clock::Frame()) return false;
        switch (record.wait.kind) {
            case WaitKind::Frame:
                return true;
            case WaitKind::Seconds:
                // Without the first check, Seconds(0) would end while game time stands still.
                return Clock::TimeScale() > 0 && Clock::GameTime() >= record.until;
            case WaitKind::RealSeconds:
                return Clock::RealTime() >= record.until;
            case WaitKind::Condition:
                return IsMet(record);
            default:
                return false;
        }
    });
}

void Routines::RunFixedStep() {
    if (++FixedTime::steps < nextDueStep) return;
    // Rebuilt during the scan: routines that keep waiting lower it below, and resumed ones lower
    // it when they wait for a step again.
    nextDueStep = std::numeric_limits<long>::max();
    RunWaiting([](RoutineRecord& record) {
        if (!record.EndsWithStep()) return false;
        if (record.untilStep <= FixedTime::Now()) {
            if (record.wait.kind != WaitKind::Condition || IsMet(record)) return true;
            record.untilStep = FixedTime::Now() + 1;
        }
        nextDueStep = std::min(nextDueStep, record.untilStep);
        return false;
    });
}

void Routines::RunEndOfFrame() {
    ++endPhases;
    RunWaiting([](RoutineRecord& record) {
        // A wait that starts in phase 5 stores 5, so it ends in phase 6 at the earliest.
        return !record.inSteps && record.wait.kind == WaitKind::EndOfFrame && record.startPhase < endPhases;
    });
}

void Routines::Reap() {
    // Remove ended routines from the list before freeing them. Freeing destroys their local variables, which may start
    // or stop other routines.
    std::size_t left = 0;
    // Kept records move forward in start order. If only the first of three has ended, the others
    // move to slots 0 and 1, and slot 2 is left null for resize to drop.
    for (auto& record : records) {
        if (record->ended && record->running == 0)
            ended.push_back(std::move(record));
        else
            records[left++].swap(record);
    }
    records.resize(left);
    ended.clear();
}

std::size_t Routines::Count() {
    return std::count_if(records.begin(), records.end(), [](const auto& record) { return !record->ended; });
}

}  // namespace engine
