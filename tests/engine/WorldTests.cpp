/*
 * Tests the engine's world: the life of components, the steps of a frame, scenes, routines, tasks,
 * events, markup and poses. Many tests let Diary components write a note when one of their
 * functions is called, run some frames and compare the notes, because the order of calls is what
 * has to hold. Life empties the shared list before each test, and Take empties it again after
 * reading, so an expectation covers only what happened since the last one. Tests of tasks use
 * sources, callbacks and flags instead.
 */
#include <random>

#include "engine/core/Event.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Random.h"
#include "engine/core/ScopedPause.h"
#include "engine/core/Task.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::WorldTest;

namespace {

// Notes the name of each function that is called.
struct Diary : Component {
    std::string label;
    // Null until Wake, which then chooses the shared list. A note made before that is dropped.
    std::vector<std::string>* notes = nullptr;
    WeakRef<SceneObject> other;
    bool hidesInWake = false;
    bool leavesWhenDisabled = false;

    void Note(const char* what) {
        if (notes) notes->push_back(label + what);
    }
    void Wake() override {
        if (!notes) notes = &shared;
        Note("wake");
        if (hidesInWake) Object().SetActive(false);
    }
    void Enabled() override { Note("enabled"); }
    void Start() override { Note("start"); }
    void Update() override { Note("update"); }
    void Disabled() override {
        Note("disabled");
        if (leavesWhenDisabled) Destroy();
    }
    void Destroyed() override { Note("destroyed"); }
    void Say(std::string text) { Note(text.c_str()); }
    // Notes step0 at once and one more step every 0.1 seconds. It never ends by itself, so it runs
    // until something stops it.
    Routine Walk() {
        for (int step = 0;; ++step) {
            Note(("step" + std::to_string(step)).c_str());
            co_await Seconds(0.1);
        }
    }
    // Static, so that notes remain readable after the component that wrote them has been
    // destroyed.
    inline static std::vector<std::string> shared;
};
// Markup can set label, other and hidesInWake, and NamedCall can reach Say, because they are
// described here.
BOOST_DESCRIBE_STRUCT(Diary, (Component), (label, other, hidesInWake, Say))
DESCRIBE_COMPONENT(Diary);

using Notes = std::vector<std::string>;

class Life : public WorldTest {
protected:
    Life() { Diary::shared.clear(); }
    Notes Take() { return std::exchange(Diary::shared, {}); }
    Diary& AddDiary(const char* name, SceneObject* parent = nullptr) {
        return SceneObject::Create(name, parent).Add<Diary>();
    }
};

}  // namespace

TEST_F(Life, ComponentFunctionsAreCalledInOrder) {
    Diary& diary = AddDiary("a");
    EXPECT_EQ(Take(), (Notes{"wake", "enabled"}));
    // Start waits for the first frame, while waking and enabling happen as soon as the component
    // is added.
    RunFrame();
    EXPECT_EQ(Take(), (Notes{"start", "update"}));
    diary.Object().SetActive(false);
    diary.Object().SetActive(true);
    RunFrame();
    // Showing the object again enables the component but doesn't wake or start it a second time.
    EXPECT_EQ(Take(), (Notes{"disabled", "enabled", "update"}));
    WeakRef<Diary> ref(&diary);
    diary.Object().Destroy();
    EXPECT_FALSE(ref);
    EXPECT_EQ(Take(), (Notes{"disabled", "destroyed"}));
    // Use of an empty reference throws instead of reaching the destroyed component.
    EXPECT_THROW(ref->Note(""), MissingReference);
    RunFrame();
    EXPECT_EQ(Take(), Notes{});
}

TEST_F(Life, HiddenObjectsWakeAndStartWhenTheyAreShown) {
    SceneObject& root = SceneObject::Create("root");
    root.SetActive(false);
    AddDiary("below", &root);
    RunFrame();
    EXPECT_EQ(Take(), Notes{});
    root.SetActive(true);
    EXPECT_EQ(Take(), (Notes{"wake", "enabled"}));

    SceneObject& shy = BuildObject(ParseMarkup("<object><Diary label='shy ' hidesInWake='true'/></object>", "test"));
    RunFrame();
    // The component hides its own object in Wake, so it isn't enabled. The notes without a label
    // come from the component below root.
    EXPECT_EQ(Take(), (Notes{"shy wake", "start", "update"}));
    shy.SetActive(true);
    RunFrame();
    // The component that was shown late is started before the older one updates.
    EXPECT_EQ(Take(), (Notes{"shy enabled", "shy start", "update", "shy update"}));
}

TEST_F(Life, ComponentIsDestroyedEvenIfDisabledThrows) {
    struct Sore : Diary {
        void Disabled() override { throw Exception("ouch"); }
    };
    Sore& sore = SceneObject::Create("a").Add<Sore>();
    const WeakRef<Sore> ref(&sore);
    sore.Destroy();
    EXPECT_FALSE(ref);
    // Disabled throws before it can note anything, yet Destroyed still follows and the error goes
    // to the log.
    EXPECT_EQ(Take().back(), "destroyed");
    EXPECT_TRUE(log.Has("a, Disabled: Exception: ouch"));
}

TEST_F(Life, ComponentThatDestroysItselfTwiceIsDestroyedOnce) {
    Diary& diary = AddDiary("a");
    diary.leavesWhenDisabled = true;
    Take();
    // Destroy calls Disabled, which calls Destroy again; the inner call must not produce a second
    // pair of notes.
    diary.Destroy();
    EXPECT_EQ(Take(), (Notes{"disabled", "destroyed"}));
}

TEST_F(Life, ObjectsCreatedDuringAFrameUpdateInTheNext) {
    struct Maker : Component {
        void Update() override {
            if (Object().ChildCount() == 0) SceneObject::Create("made", &Object()).Add<Diary>();
        }
    };
    SceneObject::Create("maker").Add<Maker>();
    RunFrame();
    // Add wakes and enables the new component at once, even in the middle of a frame, but Start
    // and Update wait for the next one.
    EXPECT_EQ(Take(), (Notes{"wake", "enabled"}));
    RunFrame();
    EXPECT_EQ(Take(), (Notes{"start", "update"}));
}

namespace {

// Not a component but a value in a list, to check that references inside list elements are set and
// copied too.
struct Seat {
    std::string guest;
    WeakRef<SceneObject> chair;
};
BOOST_DESCRIBE_STRUCT(Seat, (), (guest, chair))
struct Table : Component {
    std::vector<Seat> seats;
};
BOOST_DESCRIBE_STRUCT(Table, (Component), (seats))
DESCRIBE_COMPONENT(Table);

struct Clerk : Diary {
    void FixedUpdate() override { Note("fixed"); }
    void LateUpdate() override { Note("late"); }
    Routine Wait(std::string what, WaitKind kind) {
        for (;;) {
            // The namespace is needed, because the member function Wait hides engine::Wait here.
            co_await engine::Wait{kind};
            Note(what.c_str());
        }
    }
};

}  // namespace

TEST_F(Life, FrameStepsRunInOrder) {
    // The listeners are not removed here, so the flag silences them when the test ends. It is
    // static because they may be called after this function has returned.
    static bool listens = false;
    listens = true;
    const std::pair<FrameStep, const char*> steps[] = {
        {FrameStep::Notices, "notices"},   {FrameStep::Input, "input"},   {FrameStep::Motion, "motion"},
        {FrameStep::Canvases, "canvases"}, {FrameStep::Layout, "layout"}, {FrameStep::Draw, "draw"}};
    for (const auto& [step, name] : steps)
        World::OnFrameStep(step, [name = name] {
            if (listens) Diary::shared.push_back(name);
        });
    Clerk& clerk = SceneObject::Create("clerk").Add<Clerk>();
    clerk.StartRoutine(clerk.Wait("end", WaitKind::EndOfFrame));
    clerk.StartRoutine(clerk.Wait("step", WaitKind::FixedStep));
    clerk.StartRoutine(clerk.Wait("next", WaitKind::Frame));
    clerk.CallLater(0, [] { Diary::shared.push_back("later"); });
    MainQueue::Post([] { Diary::shared.push_back("task"); });
    Take();
    // In 0.05 seconds there is room for two fixed steps. Each calls FixedUpdate first and then
    // resumes the routine that waits for a fixed step.
    RunFrame(0.05);
    EXPECT_EQ(Take(), (Notes{"notices", "task", "start", "fixed", "step", "fixed", "step", "input", "update", "later",
                             "next", "motion", "late", "canvases", "layout", "draw", "end"}));
    const ScopedPause pause;
    // During a pause there are no fixed steps, but Update and routines that wait for a frame go
    // on. The task, the start and the delayed call were due only once.
    RunFrame(0.05);
    EXPECT_EQ(Take(),
              (Notes{"notices", "input", "update", "next", "motion", "late", "canvases", "layout", "draw", "end"}));
    listens = false;
}

TEST_F(Life, ReplaceAllTakesEffectAfterTheFrameAndSparesKeptObjects) {
    struct Leaver : Diary {
        void Update() override {
            Scenes::ReplaceAll("none");
            Note("goes on");
        }
    };
    const WeakRef<Diary> kept(&AddDiary("kept"));
    kept->Object().KeepAcrossScenes();
    const WeakRef<Diary> left(&SceneObject::Create("left").Add<Leaver>());
    Take();
    RunFrame();
    // ReplaceAll returns normally, so its caller can still make a note, and Leaver is destroyed
    // only after the updates. The single update is from the kept object, because Leaver replaces
    // that function.
    EXPECT_EQ(Take(), (Notes{"start", "start", "update", "goes on", "disabled", "destroyed"}));
    EXPECT_TRUE(kept);
    EXPECT_FALSE(left);
    RunFrame();
    EXPECT_EQ(Take(), Notes{"update"});
}

TEST_F(Life, ReplaceAllCancelsScenesThatAreStillLoading) {
    const std::stop_token wanted = Scenes::StopToken();
    const auto late = Scenes::LoadInBackground("late"), held = Scenes::LoadInBackground("held", false);
    Scenes::ReplaceAll("first");
    EXPECT_TRUE(wanted.stop_requested());
    Scenes::ReplaceAll("last");
    // Asked for after the last ReplaceAll, so it isn't cancelled. The scene called first was
    // itself replaced before a frame could run, so it isn't loaded.
    const auto beside = Scenes::LoadInBackground("beside");
    RunFrame();
    for (const auto& loading : {late, held, beside})
        EXPECT_TRUE(loading->done) << "code that waits for it must continue";
    for (const char* name : {"late", "held", "first"}) EXPECT_FALSE(Scenes::IsLoaded(name)) << name;
    for (const char* name : {"last", "beside"}) EXPECT_TRUE(Scenes::IsLoaded(name)) << name;
    EXPECT_FALSE(Scenes::StopToken().stop_requested());
}

TEST_F(Life, RoutinesEndWithTheirObjectOrComponent) {
    Diary& diary = AddDiary("a");
    diary.StartRoutine(diary.Walk());
    EXPECT_EQ(Take(), (Notes{"wake", "enabled", "step0"}));
    Run(0.25);
    // Steps are due after 0.1 and 0.2 seconds, so step2 has been noted by now, and step3 is due at
    // 0.3.
    EXPECT_EQ(std::count(Diary::shared.begin(), Diary::shared.end(), "step2"), 1);
    {
        const ScopedPause pause;
        Run(1);
        EXPECT_EQ(std::count(Diary::shared.begin(), Diary::shared.end(), "step3"), 0);
    }
    diary.Object().SetActive(false);
    // A hidden object can't run routines: the handle comes back stopped and the log says why.
    EXPECT_FALSE(diary.StartRoutine(diary.Walk()).IsRunning());
    EXPECT_TRUE(log.Has("Can't start a routine"));
    diary.Object().SetActive(true);
    RunFrame();
    // Hiding ended the routine for good; showing the object again doesn't resume it.
    EXPECT_EQ(Routines::Count(), 0u);

    // On another object, a routine still ends when its component is destroyed.
    Diary& host = AddDiary("host");
    host.StartRoutine(diary.Walk());
    diary.Object().Destroy();
    Run(0.5);
    EXPECT_EQ(Routines::Count(), 0u);
}

namespace {
Routine CountSteps(std::vector<long>& steps) {
    const long begun = FixedTime::Now();
    co_await Seconds(0.1);
    steps.push_back(FixedTime::Now() - begun);
    co_await NextFrame();
    steps.push_back(FixedTime::Now() - begun);
    // The condition is false the first time it is asked and true the second, so Until takes two
    // steps.
    bool asked = false;
    AWAIT(Until([&asked] { return std::exchange(asked, true); }));
    steps.push_back(FixedTime::Now() - begun);
    co_await RealSeconds(0.1);
    steps.push_back(FixedTime::Now() - begun);
}
}  // namespace

TEST_F(Life, RoutinesInFixedTimeWaitTheSameStepsAtAnyFrameRate) {
    for (const double frame : {1.0 / 144, 1.0 / 30, 0.5}) {
        std::vector<long> steps;
        FixedTime::Start(&AddDiary("a").Object(), CountSteps(steps));
        for (double time = 0; time < 1; time += frame) RunFrame(frame);
        // A fixed step is 0.02 seconds, so 0.1 seconds take 5 steps. NextFrame adds 1, Until 2,
        // and RealSeconds, which counts the same steps here, another 5.
        EXPECT_EQ(steps, (std::vector<long>{5, 6, 8, 13})) << frame;
    }
}

namespace {
Routine Inner(Notes& notes) {
    notes.push_back("inner");
    co_await NextFrame();
    notes.push_back("inner end");
    throw FormatException("broken");
}
Routine Outer(Notes& notes) {
    try {
        co_await Inner(notes);
    } catch (const FormatException&) {
        notes.push_back("caught");
    }
    co_await EndOfFrame();
    notes.push_back("end of frame");
    co_await EndOfFrame();
    notes.push_back("next end");
    WeakRef<Diary> gone;
    // Throws MissingReference, which this routine doesn't catch, so it ends and the error is
    // logged.
    gone->Note("never");
}
Routine StopsAll(WeakRef<Diary> host) {
    host->StopRoutines();
    co_return;
}
Routine StopsItself(Notes& notes, WeakRef<Diary> host) {
    co_await NextFrame();
    // If host runs this routine, the routine is stopped here but goes on to its next wait. If host
    // is another object, it gets past that wait too.
    co_await StopsAll(host);
    notes.push_back("still here");
    co_await NextFrame();
    notes.push_back("never");
}
}  // namespace

TEST_F(Life, RoutinesAwaitEachOtherAndFailAlone) {
    Notes notes;
    Diary& host = AddDiary("host");
    host.StartRoutine(Outer(notes));
    host.StartRoutine(StopsItself(notes, &AddDiary("other")));
    EXPECT_EQ(notes, (Notes{"inner"}));
    RunFrames(1);
    // In one frame, Inner ends with its exception, Outer catches it, the other routine gets past
    // StopsAll, and Outer reaches the end of the frame.
    EXPECT_EQ(notes, (Notes{"inner", "inner end", "caught", "still here", "end of frame"}));
    RunFrames(2);
    // The routine has stopped the routines of the other object, but not itself.
    EXPECT_EQ(std::count(notes.begin(), notes.end(), "never"), 1);
    EXPECT_TRUE(log.Has("Diary was used that no longer exists"));

    notes.clear();
    host.StartRoutine(StopsItself(notes, &host));
    RunFrames(3);
    EXPECT_EQ(notes, (Notes{"still here"}));
}

TEST_F(Life, DelayedCallSurvivesHidingButNotDestruction) {
    Diary& diary = AddDiary("a");
    int calls = 0;
    // A delay of 0 still means a call in the next frame, not one inside CallLater.
    diary.CallLater(0, [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    RunFrame();
    EXPECT_EQ(calls, 1);
    diary.CallLater(0.1, [&] { ++calls; });
    diary.Object().SetActive(false);
    Run(0.2);
    // The object is hidden, yet the delayed call is made; a routine would have ended.
    EXPECT_EQ(calls, 2);
    diary.CallLater(0.1, [&] { ++calls; });
    diary.Object().Destroy();
    Run(0.2);
    EXPECT_EQ(calls, 2);
}

TEST_F(Life, RandomlyStoppedRoutinesLeaveNothingBehind) {
    std::mt19937 draw(7);
    std::vector<WeakRef<Diary>> hosts;
    std::vector<RoutineHandle> handles;
    for (int round = 0; round < 100; ++round) {
        std::erase_if(hosts, [](const WeakRef<Diary>& host) { return !host; });
        for (int count = 0; count < 10; ++count) hosts.emplace_back(&AddDiary("host"));
        for (int count = 0; count < 1500; ++count) {
            Diary* host = hosts[draw() % hosts.size()].Get();
            Diary* self = hosts[draw() % hosts.size()].Get();
            // The routine runs on one object and belongs to a component that may be on another, so
            // the end of either must stop it. Hidden hosts are skipped, because they refuse
            // routines.
            if (host && self && host->Object().IsActive()) handles.push_back(host->StartRoutine(self->Walk()));
            // The handle may belong to a routine that ended long ago; stopping it again must do no
            // harm.
            if (draw() % 3 == 0) handles[draw() % handles.size()].Stop();
        }
        for (int count = 0; count < 7; ++count)
            if (Diary* host = hosts[draw() % hosts.size()].Get()) host->Object().Destroy();
        if (Diary* host = hosts[draw() % hosts.size()].Get()) host->Object().SetActive(draw() % 2);
        Run(0.05);
        Take();
    }
    // Of 150,000 attempts, more than 100,000 must have started a routine, or too little would have
    // been tested.
    EXPECT_GT(handles.size(), 100'000u);
    for (const WeakRef<Diary>& host : hosts)
        if (host) host->Object().Destroy();
    RunFrame();
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST_F(Life, ListenersCanBeAddedAndRemovedDuringAnEvent) {
    Event<int> event;
    Notes notes;
    Diary& first = AddDiary("a");
    event.Add(&first, [&](int) {
        notes.push_back("owned");
        first.Object().Destroy();
        event.Add([&](int value) { notes.push_back("late " + std::to_string(value)); });
    });
    event.Add([&](int) { throw FormatException("one listener"); });
    event.Add([&](int) { notes.push_back("last"); });
    event(1);
    // The first listener destroys its owner and adds a listener during the call. The added one is
    // not called in this round, and the exception of the second doesn't keep the last from being
    // called.
    EXPECT_EQ(notes, (Notes{"owned", "last"}));
    event(2);
    // The owned listener is gone with its owner, and the added one now comes last.
    EXPECT_EQ(notes, (Notes{"owned", "last", "last", "late 2"}));
    EXPECT_EQ(log.Count("one listener"), 2);
}

namespace {
Task<int> AddLater(Task<int> left, double delay) {
    const int value = co_await left;
    AWAIT(Delay(delay));
    co_return value + 1;
}
// The coroutine holds its own copy of the pointer, so the use count shows whether the coroutine
// still exists.
Task<> WaitForever(Task<int> never, std::shared_ptr<int> held) {
    co_await never;
    *held = 1;
}
}  // namespace

TEST_F(Life, TasksResumeOnTheMainThreadAndPassOnExceptions) {
    TaskSource<int> source;
    Task<int> sum = AddLater(source.GetTask(), 0);
    std::thread([source] { source.SetResult(41); }).join();
    // The result was set on another thread, but the waiting coroutine is resumed only by a frame
    // on the main thread.
    EXPECT_FALSE(sum.IsDone());
    RunFrame();
    EXPECT_EQ(sum.Result(), 42);
    EXPECT_FALSE(source.SetResult(1));

    const Task<int> slow = AddLater(FinishedTask(1), 1.0);
    std::stop_source stop;
    const Task<> delay = Delay(5, LinkedStopSource(stop.get_token()).Token());
    const Task<std::size_t> any = WhenAny({delay, slow});
    Run(1.1);
    // The result is the index of the first task to finish: slow needs 1 second, delay would need
    // 5.
    EXPECT_EQ(any.Result(), 1u);
    const Task<> second = Delay(5, stop.get_token());
    EXPECT_EQ(WhenAny({slow, Delay(5, stop.get_token())}).Result(), 0u);
    stop.request_stop();
    EXPECT_FALSE(log.Has("nobody waited")) << "a cancelled task is not an error";
    EXPECT_TRUE(second.IsCancelled());
    // One task has finished and one is cancelled; the cancellation is what WhenAll passes on.
    EXPECT_THROW(WhenAll({slow, second}).Result(), TaskCanceledException);
}

TEST_F(Life, ErrorsOfTasksAreLoggedIfNobodyChecksThem) {
    const auto fail = [](auto whenDone) {
        const TaskSource<> source;
        const Task<> task = source.GetTask();
        task.WhenDone([task, whenDone] { whenDone(task); });
        source.SetException(std::make_exception_ptr(Exception("lost reply")));
    };
    // Reading the error counts as checking, so nothing is logged.
    fail([](const Task<>& task) { EXPECT_TRUE(task.Error()); });
    EXPECT_FALSE(log.Has("lost reply"));
    // Being told that the task is done isn't enough; its error has to be read.
    fail([](const Task<>&) {});
    EXPECT_TRUE(log.Has("lost reply"));
}

TEST_F(Life, DroppingATaskSourceDestroysWaitingCoroutines) {
    auto held = std::make_shared<int>(0);
    {
        TaskSource<int> source;
        (void)WaitForever(source.GetTask(), held);
        // One count is the test's and one the suspended coroutine's. The end of this scope drops
        // the source, so the task can never finish and the coroutine is destroyed.
        EXPECT_EQ(held.use_count(), 2);
    }
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(Life, MarkupSetsFieldsAndReferencesBeforeObjectsWake) {
    SceneObject& root = BuildObject(ParseMarkup(R"(
        <object name="Root" size="100 200">
          <Diary label="root " other="Frame/Title"/>
          <object name="Frame" anchor="stretch" size="-10 -20"><Diary label="frame "/>
            <object name="Title" anchor="top" at="0 -8" size="10 10"/>
          </object>
        </object>)",
                                                "popup.xml"));
    EXPECT_EQ(Take(), (Notes{"root wake", "root enabled", "frame wake", "frame enabled"}));
    EXPECT_EQ(root.Get<Diary>()->other->Path(), "Root/Frame/Title");
    // A stretched size is relative to the parent: 100 - 10 = 90 and 200 - 20 = 180.
    EXPECT_EQ(root.Find("Frame")->LocalRect().size, (Vec2{90, 180}));
    // The top edge of Frame is 180 / 2 = 90 above its center, and 8 below that is 82.
    EXPECT_EQ(root.Find("Frame/Title")->WorldPosition(), (Vec2{0, 82}));

    SceneObject& copy = CopyObject(root);
    // The copied reference must point into the copy, not back to the original.
    EXPECT_EQ(copy.Get<Diary>()->other.Get(), copy.Find("Frame/Title"));
    // Title has no Diary, so the call goes up to the one on Frame.
    NamedCall("Say(hello)").Call(*copy.Find("Frame/Title"));
    EXPECT_EQ(Take().back(), "frame hello");
}

TEST_F(Life, StructsInListsKeepTheirReferences) {
    // Notes a seat only if its chair is a child of the given object, so a copy whose references
    // still point into the original would give an empty text.
    const auto seatsOf = [](const SceneObject& object) {
        std::string found;
        for (const Seat& seat : object.Get<Table>()->seats)
            if (seat.chair->Parent() == &object) found += seat.guest + seat.chair->name;
        return found;
    };
    SceneObject& room = BuildObject(ParseMarkup(R"(
        <object>
          <Table><seats guest="a" chair="x"/><seats guest="b" chair="y"/><seats guest="c" chair="x"/></Table>
          <object name="x"/><object name="y"/>
        </object>)",
                                                "table.xml"));
    EXPECT_EQ(seatsOf(room), "axbycx");
    EXPECT_EQ(seatsOf(CopyObject(room)), "axbycx");
}

TEST_F(Life, MissingPartsOfATemplateAreNamed) {
    SceneObject& row = SceneObject::Create("Row", &SceneObject::Create("List"));
    const auto complaint = [](const auto& use) -> std::string {
        try {
            use();
        } catch (const MissingReference& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(complaint([&] { row.Need("Tick").SetActive(true); }), "List/Row has no Tick");
    EXPECT_EQ(complaint([&] { row.Need<Diary>().Note(""); }), "List/Row has no Diary");
    EXPECT_EQ(complaint([&] { row.NeedInChildren<Diary>().Note(""); }), "List/Row has no Diary");
}

TEST_F(Life, PoseMovesAnObjectWithoutChangingItsPosition) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& frame = SceneObject::Create("frame");
    frame.SetRect({.at = {3, 4}, .size = {10, 10}});
    SceneObject& plain = SceneObject::Create("plain");
    SceneObject& rect = SceneObject::Create("rect", &frame);
    parent.SetPosition({1, 0});
    for (SceneObject* object : {&plain, &rect}) {
        object->SetWorldPosition({5, 5});
        object->SetPose({{0, 2}, 90, {2, 2}});
        EXPECT_EQ(object->WorldPosition(), (Vec2{5, 7}));
        object->SetWorldPosition({6, 5});
        // The position is set without the pose, whose offset is then added again: 5 + 2 = 7.
        EXPECT_EQ(object->WorldPosition(), (Vec2{6, 7}));
        object->SetParent(&parent);
        EXPECT_EQ(object->WorldPosition(), (Vec2{6, 7}));
        EXPECT_EQ(object->Rotation(), 0);
        // Without the pose the object is at (6, 5) in the world, which is (5, 5) relative to the
        // parent at (1, 0).
        object->SetPose({});
        EXPECT_EQ(object->Position(), (Vec2{5, 5}));
    }
}

TEST_F(Life, InvalidMarkupReportsFileLineAndRemedy) {
    const struct {
        const char* text;
        const char* message;
    } cases[] = {
        {"<object>\n<Dairy/></object>", "x.xml:2: no component \"Dairy\"; did you mean Diary?"},
        {"<object><Diary\n lable='a'/></object>", "x.xml:1: Diary has no field \"lable\"; did you mean label?"},
        {"<object><Diary hidesInWake='yes'/></object>", "hidesInWake: \"yes\" is not true or false"},
        {"<object><Diary other='Gone'/></object>", "other: there is no object at \"Gone\""},
        {"<object sise='1'/>", "did you mean size?"},
        {"<object><Diary>", "x.xml:1:"},
    };
    for (const auto& [text, message] : cases) {
        try {
            BuildObject(ParseMarkup(text, "x.xml"));
            ADD_FAILURE() << text;
        } catch (const MarkupError& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
    RunFrame();
    // Objects that were partly built before an error must not remain in the world.
    EXPECT_TRUE(Scenes::Roots().empty());
}

namespace {

// Reports its own destruction through the pointer, which makes the end of a coroutine's locals and
// parameters visible.
struct Flag {
    bool* gone;
    explicit Flag(bool* gone) : gone(gone) {}
    ~Flag() { *gone = true; }
};

Task<> HoldAndWait(bool* gone, Task<> work) {
    const Flag flag(gone);
    co_await work;
}
// The local flag goes when the body ends, the parameter only with the coroutine itself, so the two
// flags tell these moments apart.
Task<int> Give(std::unique_ptr<Flag> /*parameter*/, bool* localGone, Task<> work) {
    const Flag local(localGone);
    co_await work;
    co_return 1;
}
Task<int> TakeOver(Task<int> giving, const bool* parameterGone, const bool* localGone) {
    const int given = co_await giving;
    // Adds 1 for each flag that is set when the waiter resumes, so 1 + 1 + 1 = 3 means that both
    // were destroyed first.
    co_return given + *parameterGone + *localGone;
}

}  // namespace

TEST_F(Life, WaitersResumeAfterTheCoroutineIsDestroyed) {
    bool parameterGone = false, localGone = false;
    const TaskSource<> work;
    const Task<int> giving = Give(std::make_unique<Flag>(&parameterGone), &localGone, work.GetTask());
    std::vector<int> order;
    giving.WhenDone([&order] { order.push_back(1); });
    const Task<int> taken = TakeOver(giving, &parameterGone, &localGone);
    taken.WhenDone([&order] { order.push_back(2); });
    giving.WhenDone([&order] { order.push_back(3); });
    // Everything happens inside this call: giving ends and 1 is noted, TakeOver resumes and ends,
    // which notes 2, and then 3 is noted. Waiters and callbacks are served in the order in which
    // they were added.
    work.SetResult();
    EXPECT_EQ(taken.Result(), 3);
    EXPECT_EQ(order, (std::vector{1, 2, 3}));
}

TEST_F(Life, ClearingTheWorldUnloadsScenes) {
    Scenes::Load("left");
    World::Clear();
    EXPECT_FALSE(Scenes::IsLoaded("left")) << "Unload would find this one instead of a new one with the same name";
}

TEST_F(Life, ClearingTheWorldDestroysWaitingTasks) {
    bool gone = false;
    HoldAndWait(&gone, RunOnWorker([] {}));
    // Waits for the worker but doesn't resume the coroutine, so its flag is still unset until the
    // world is cleared.
    MainQueue::WaitForOutsideWork(std::chrono::seconds(10));
    EXPECT_FALSE(gone);
    World::Clear();
    EXPECT_TRUE(gone);
}
