/*
 * Runs the game frame by frame from one process-wide State. Components, delayed calls and
 * functions are queued there, and RunFrame works through them in a fixed order. Components are
 * held by weak reference and looked up again right before use, because a call may destroy others.
 * Lists that a call may add to are emptied or moved aside before they are worked through, or are
 * walked in a way that tolerates growth. The lists have no lock of their own.
 */
#include "engine/scene/World.h"

#include <array>
#include <list>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/MainQueue.h"
#include "engine/core/Routine.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "engine/data/BackgroundSync.h"
#include "engine/data/HttpClient.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

struct DelayedCall {
    WeakRef<Component> component;
    double until;
    // Keeps a call out of the frame that requested it, even with a delay of 0: requested in frame
    // 10, it runs in frame 11 at the earliest.
    long startFrame;
    std::function<void()> call;
};

struct State {
    // Lists, because a function may add another one to its own step.
    std::array<std::list<std::function<void()>>, frameStepCount> steps;
    std::vector<WeakRef<Component>> running;  // in the order in which they became active
    std::vector<WeakRef<Component>> toStart;
    std::vector<DelayedCall> delayedCalls;
    std::vector<std::function<void()>> afterFrame;
    // Owns the objects until FreeDestroyed, so that none is deleted while one of its own methods
    // may still be running.
    std::vector<std::unique_ptr<WeakRefTarget>> toFree;
    // Frame time that no fixed step has used up yet.
    double fixedTime = 0;
};

State& TheState() {
    static State& state = *new State;  // never destroyed: other statics may destroy components
    return state;
}

// A function that is added to this step meanwhile still runs in the same pass, because appending
// to a list keeps its iterators valid.
void RunStep(FrameStep step) {
    for (const auto& work : TheState().steps[static_cast<std::size_t>(step)])
        CatchAndLog("frame step", [&] { work(); });
}

// Moves the due calls out first and runs them afterwards, because a call may use CallLater and so
// change the list.
void RunDelayedCalls() {
    State& state = TheState();
    std::vector<DelayedCall> due;
    std::erase_if(state.delayedCalls, [&](DelayedCall& call) {
        if (!call.component) return true;
        if (call.startFrame >= Clock::Frame() || Clock::GameTime() < call.until) return false;
        due.push_back(std::move(call));
        return true;
    });
    // After a slow frame, a call due at 1.2 runs before one due at 1.5, whatever the order of the
    // requests. Calls due at the same time keep that order.
    std::stable_sort(due.begin(), due.end(),
                     [](const DelayedCall& a, const DelayedCall& b) { return a.until < b.until; });
    // Checks the component again, because an earlier call in this loop may have destroyed it.
    for (DelayedCall& call : due)
        if (call.component) CatchAndLog("delayed call", call.call);
}

void FreeDestroyed() {
    Routines::Reap();
    // Each pointer is taken out of its slot before the object dies, so a destructor that appends
    // here can move the storage without harm.
    auto& toFree = TheState().toFree;
    // Destructors may destroy other objects, and make the list longer.
    for (std::size_t index = 0; index < toFree.size(); ++index) std::exchange(toFree[index], nullptr);
    toFree.clear();
}

}  // namespace

// The flag prevents a second entry, and thus double updates, if a component is hidden and shown
// again before the next sweep in RunFrame.
void World::AddRunning(Component& component) {
    if (component.listed) return;
    component.listed = true;
    TheState().running.emplace_back(&component);
}
void World::AddStart(Component& component) { TheState().toStart.emplace_back(&component); }
void World::CallLater(Component& component, double seconds, std::function<void()> call) {
    TheState().delayedCalls.push_back({&component, Clock::GameTime() + seconds, Clock::Frame(), std::move(call)});
}
void World::FreeAfterFrame(std::unique_ptr<WeakRefTarget> target) { TheState().toFree.push_back(std::move(target)); }
void World::AfterFrame(std::function<void()> work) { TheState().afterFrame.push_back(std::move(work)); }
void World::OnFrameStep(FrameStep step, std::function<void()> work) {
    TheState().steps[static_cast<std::size_t>(step)].push_back(std::move(work));
}

void World::RunFrame(double seconds) {
    State& state = TheState();
    Clock::Advance(seconds);

    RunStep(FrameStep::Notices);
    MainQueue::Run();
    RunDelays();

    // Components that are added by a Start go to the new, empty list and start in the next frame.
    for (const WeakRef<Component>& due : std::exchange(state.toStart, {})) {
        Component* component = due.Get();
        if (!component || component->started) continue;
        if (!component->running) continue;  // added again when it is shown
        // Set before the call, so that Start is not tried again if it fails.
        component->started = true;
        component->CallAndLogErrors("Start", &Component::Start);
    }

    // Remove components that have stopped running. Those that start during this frame are not updated before the next
    // one.
    unsigned needed = 0;
    // The same pass collects the steps that the listed components use, so that eachRunning can
    // skip a whole step that none of them needs.
    std::erase_if(state.running, [&](const WeakRef<Component>& one) {
        Component* component = one.Get();
        if (component) needed |= component->steps;
        if (component && component->running) return false;
        if (component) component->listed = false;
        return true;
    });
    // Goes by index up to the count at the beginning, because a call may append components and
    // thereby move the vector's storage.
    const auto eachRunning = [&](unsigned step, const char* place, void (Component::*call)()) {
        if (!(needed & step)) return;
        const std::size_t count = state.running.size();
        for (std::size_t index = 0; index < count; ++index) {
            Component* component = state.running[index].Get();
            if (!component || !component->running || !(component->steps & step)) continue;
            if (component->runningSince >= Clock::Frame()) continue;
            component->CallAndLogErrors(place, call);
        }
    };

    state.fixedTime += Clock::FrameTime();
    // Runs as many fixed steps as fit. With a step of 0.02, a frame of 0.05 runs two and carries
    // 0.01 over; a short frame may run none.
    while (state.fixedTime >= Clock::fixedStep) {
        state.fixedTime -= Clock::fixedStep;
        eachRunning(Component::HasFixedUpdate, "FixedUpdate", &Component::FixedUpdate);
        Routines::RunFixedStep();
    }

    RunStep(FrameStep::Input);
    eachRunning(Component::HasUpdate, "Update", &Component::Update);
    RunDelayedCalls();
    Routines::RunFrame();
    RunStep(FrameStep::Motion);
    eachRunning(Component::HasLateUpdate, "LateUpdate", &Component::LateUpdate);
    RunStep(FrameStep::Canvases);
    RunStep(FrameStep::Layout);
    RunStep(FrameStep::Draw);
    Routines::RunEndOfFrame();

    // Work that is added by this work waits for the end of the next frame.
    for (const auto& work : std::exchange(state.afterFrame, {})) CatchAndLog("end of frame", work);
    FreeDestroyed();
}

namespace {

// Turns the pointers into weak references before the first call, because a handler may destroy
// components that are still to come.
template <class Call>
void NotifyAll(const char* place, Call call) {
    std::vector<WeakRef<Component>> all;
    for (Component* component : Scenes::FindAll<Component>()) all.emplace_back(component);
    for (const WeakRef<Component>& one : all)
        if (Component* component = one.Get()) CatchAndLog(place, [&] { call(*component); });
}

}  // namespace

// Components come first, so that preferences they change in AppPaused are still saved.
void World::SendPaused(bool paused) {
    NotifyAll("AppPaused", [paused](Component& component) { component.AppPaused(paused); });
    if (!paused) return;
    Preferences::Save();  // the process may be killed or lose power at any time now
    BackgroundSync::Finish();
}
void World::SendFocused(bool focused) {
    NotifyAll("AppFocused", [focused](Component& component) { component.AppFocused(focused); });
}
namespace {
// Just a flag: RunFrame doesn't look at it, so whoever runs the frames has to ask IsQuitRequested.
bool isQuitRequested = false;
const OnProcessReset forget([] { isQuitRequested = false; });
}  // namespace

void World::RequestQuit() { isQuitRequested = true; }
bool World::IsQuitRequested() { return isQuitRequested; }

void World::SendQuit() {
    NotifyAll("AppQuit", [](Component& component) { component.AppQuit(); });
    Preferences::Save();
    BackgroundSync::Finish();
}

// Scenes go first, because destroying objects may still add to the lists below. FreeDestroyed
// comes last, to free what was handed over on the way.
void World::Clear() {
    State& state = TheState();
    Scenes::Clear();
    state.toStart.clear();
    state.running.clear();
    state.delayedCalls.clear();
    state.afterFrame.clear();
    state.fixedTime = 0;
    HttpClient::Clear();
    ClearDelays();
    MainQueue::Clear();
    FreeDestroyed();
}

}  // namespace engine
