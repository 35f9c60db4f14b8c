/*
 * Runs a state machine in which each state plays a clip. ReadPlan turns markup into a shared,
 * constant AnimatorPlan, while the Animator holds what changes: the current state, the playback
 * and the triggers that are set. Each frame Move advances the clip, follows `next` at its end and
 * then takes the changes whose triggers are set. Enter is the one way into a state. Since the
 * functions it calls may start other states, the counter `entries` shows whether a newer entry has
 * taken over.
 */
#include "engine/motion/Animator.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/motion/PlanCache.h"
#include "engine/motion/ReadAttributes.h"
#include "engine/scene/Describe.h"
#include "engine/scene/ParseLocation.h"

namespace engine {

struct AnimatorPlan {
    struct State {
        std::string name;
        std::string clip;
        float speed = 1;
        float length = 0;  // minimum length of a state without a clip
        NamedCall enter, exit, end;
        std::string next;
        std::string trigger;  // starts this state from any other
        // Set by ReadPlan for each state, with a clip from a file, a replacement or the state's
        // own.
        std::shared_ptr<const AnimationClip> found = nullptr;
    };
    struct Change {
        std::string from;  // empty for any state
        std::string to;
        std::string when = {};  // name of the trigger
        float fade = 0;
    };

    std::string file;
    std::vector<std::string> clips;
    bool unscaled = false;
    std::vector<State> states;
    std::vector<Change> changes;

    // Returns the first state of this name, or -1 if there is none.
    int Find(std::string_view name) const {
        for (std::size_t index = 0; index < states.size(); ++index)
            if (states[index].name == name) return static_cast<int>(index);
        return -1;
    }
};
BOOST_DESCRIBE_STRUCT(AnimatorPlan::State, (), (name, clip, speed, length, enter, exit, end, next, trigger))
BOOST_DESCRIBE_STRUCT(AnimatorPlan::Change, (), (from, to, when, fade))

namespace {

// If there are more changes in one frame, they form a loop.
constexpr int maxChangesPerFrame = 8;

struct PlanFields {
    std::string clips;
    bool unscaled = false;
};
BOOST_DESCRIBE_STRUCT(PlanFields, (), (clips, unscaled))

AnimatorPlan ReadPlan(const std::string& file, const Markup& markup) {
    const auto fields = ReadAttributes<PlanFields>(markup);
    AnimatorPlan plan{file, SplitList(fields.clips), fields.unscaled, {}, {}};
    for (const Markup& child : markup.children) {
        if (child.name == "state") {
            auto state = ReadAttributes<AnimatorPlan::State>(child);
            if (!state.clip.empty()) {
                state.found = AnimationClip::Find(plan.clips, state.clip);
                // Must exist while Missing runs, because that puts the current parse location in
                // front of its warning.
                const ParseLocation place(child);
                if (!state.found) state.found = AnimationClip::Missing(state.clip);
            } else {
                // A state that names no clip gets one from its own "move" and "call" children.
                AnimationClip own(state.name);
                own.length = state.length;
                own.AddFrom(child);
                state.found = std::make_shared<const AnimationClip>(std::move(own));
            }
            // A trigger on a state is short for a change from any state. It takes its place among
            // the other changes in markup order, which decides which one wins.
            if (!state.trigger.empty()) plan.changes.push_back({"", state.name, state.trigger});
            plan.states.push_back(std::move(state));
        } else if (child.name == "change") {
            plan.changes.push_back(ReadAttributes<AnimatorPlan::Change>(child));
        } else {
            throw MarkupError(child, "no \"" + child.name + "\" here; " + Suggest(child.name, {"state", "change"}));
        }
    }
    if (plan.states.empty()) throw MarkupError(markup, "an animator needs a state");

    std::vector<std::string_view> names;
    for (const auto& state : plan.states) names.push_back(state.name);
    const auto check = [&](const std::string& name) {
        // An empty name passes, as it means any state in `from` and no following state in `next`.
        if (!name.empty() && plan.Find(name) < 0)
            throw MarkupError(markup, "no state \"" + name + "\"; " + Suggest(name, names));
    };
    // Checked after all children are read, so a state can refer to one that comes later.
    for (const auto& state : plan.states) check(state.next);
    for (const auto& change : plan.changes) check(change.from), check(change.to);
    return plan;
}

PlanCache<AnimatorPlan> plans("animator");

std::shared_ptr<const AnimatorPlan> FindPlan(const std::string& name) {
    // The last argument builds a substitute plan with a single nameless state, so that index 0
    // exists there too.
    return plans.Find(name, ReadPlan,
                      [&name] { return ReadPlan(name, ParseMarkup("<animator><state/></animator>", "")); });
}

}  // namespace

const AnimatorPlan& Animator::Plan() const {
    // Looks the plan up again when `states` names another one. Holding the pointer keeps the plan
    // alive independently of the cache.
    if (!plan || plan->file != states) plan = FindPlan(states);
    return *plan;
}

// --- parameters

bool Animator::HasParameter(std::string_view name) const {
    const auto& changes = Plan().changes;
    return std::any_of(changes.begin(), changes.end(),
                       [name](const AnimatorPlan::Change& change) { return change.when == name; });
}

void Animator::SetTrigger(const std::string& name) {
    // A trigger that no change uses is ignored. Others stay set until a change takes them,
    // ResetTrigger removes them or the animator is disabled.
    if (HasParameter(name)) triggers.insert(name);
}
void Animator::ResetTrigger(const std::string& name) { triggers.erase(name); }

// --- states

const std::string& Animator::CurrentState() const { return Plan().states[current].name; }

void Animator::Enabled() {
    // Puts the animator on the list of components that are moved each frame.
    AnimatedComponent::Enabled();
    // The plan can switch this on, but doesn't switch off a value set on the component.
    unscaled |= Plan().unscaled;
    Enter(0);
}

void Animator::Disabled() {
    // Comes first, because the `exit` function is looked up through `current`, which is reset
    // below.
    Leave();
    playback.Stop();
    triggers.clear();
    current = 0;
}

void Animator::Leave() {
    if (!inState) return;
    // Cleared before the call, so an `exit` function that starts another state doesn't get called
    // a second time.
    inState = false;
    const AnimatorPlan::State& left = Plan().states[current];
    if (!left.exit.IsEmpty()) left.exit.Call(Object());
}

void Animator::Enter(int index, float fade) {
    // If this is entry 5 and `exit` starts another state, that becomes entry 6. Back here 5 no
    // longer equals 6, so the newer state is kept.
    const int entry = ++entries;
    Leave();
    // The `exit` function may already have started another state.
    if (entry != entries || !Exists()) return;
    const AnimatorPlan::State& state = Plan().states[index];
    current = index;
    inState = true;
    playback.Start(state.found, Object(), fade);
    // Called last, when the state and its playback are in place, so this function can itself start
    // another state.
    if (!state.enter.IsEmpty()) state.enter.Call(Object());
}

void Animator::Move(float seconds) {
    const int entry = entries;
    const AnimatorPlan::State& state = Plan().states[current];
    if (playback.Advance(seconds * speed * state.speed)) {
        if (!state.end.IsEmpty()) state.end.Call(Object());
        // Skipped if the `end` function has already started a state or made the animator inactive.
        if (entry == entries && IsActive() && !state.next.empty()) Enter(Plan().Find(state.next));
    }
    // Runs after `next` was followed, so triggers are compared with the new state in the same
    // frame.
    TakeChanges();
}

void Animator::TakeChanges() {
    for (int count = 0; count < maxChangesPerFrame && IsActive(); ++count) {
        if (triggers.empty()) return;
        const auto& changes = Plan().changes;
        // The first match in the plan's order wins. Triggers that don't fit the current state
        // remain set for a later one.
        const auto next = std::find_if(changes.begin(), changes.end(), [this](const AnimatorPlan::Change& change) {
            return (change.from.empty() || change.from == CurrentState()) && triggers.contains(change.when);
        });
        if (next == changes.end()) return;
        // Removed before Enter, so that a function called there can set the same trigger again.
        triggers.erase(next->when);
        Enter(Plan().Find(next->to), next->fade);
    }
}

void Animator::GoTo(const std::string& name, float fade) {
    const int state = Plan().Find(name);
    if (state < 0)
        LogWarning("The animator \"{}\" has no state \"{}\"", states, name);
    else if (IsActive())
        Enter(state, fade);
}
void Animator::Play(const std::string& state) { GoTo(state, 0); }
void Animator::CrossFade(const std::string& state) { GoTo(state, crossFadeSeconds); }

DESCRIBE_COMPONENT(Animator);

}  // namespace engine
