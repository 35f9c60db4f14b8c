/*
 * Keeps the tree of objects: what owns each one, whether it is active, and where it is. An object
 * is owned by its parent's `children` or its scene's `roots`. `Siblings` chooses between them, so
 * `parent` and `scene` must match the list that holds the object. `SetActive` and `SetParent` end
 * in `RefreshActive`, which updates the flags of the tree before it notifies components. Moving an
 * object just clears `worldKnown` on it and on those below, and `UpdateTransform` computes the
 * place again when it is next asked for. `Destroy` notifies the components first, then makes
 * references null, and detaches the object last.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"

namespace engine {

SceneObject::SceneObject(std::string_view name, Scene* scene) : name(name), scene(scene) {}
SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Place(std::string_view name, SceneObject* parent, Scene* scene) {
    auto made = std::make_unique<SceneObject>(name, parent ? parent->scene : scene);
    SceneObject& object = *made;
    // Set before `Siblings` is called, because the parent decides which list will own the object.
    object.parent = parent;
    // Objects inside a rectangle need one, too. At first, it has no size and is centred.
    if (parent && parent->rect) object.rect.emplace();
    object.Siblings().push_back(std::move(made));
    return object;
}

SceneObject& SceneObject::Create(std::string_view name, SceneObject* parent) {
    // The active scene is only asked for if there is no parent, because `Active` adds an empty
    // scene if none is loaded.
    SceneObject& object = Place(name, parent, parent ? nullptr : Scenes::Active().Get());
    object.active = !parent || parent->active;  // a new object has nothing to wake
    return object;
}

// --- the tree

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return parent ? parent->children : scene->roots;
}

SceneObject& SceneObject::Child(std::size_t index) const {
    if (index >= children.size()) throw MissingReference(Path() + " has no child " + std::to_string(index));
    return *children[index];
}

// Takes one step per turn: "Frame/Title" looks for the child Frame, and then for Title below it.
// An empty path gives the object itself, and ".." from a root gives `nullptr`.
SceneObject* SceneObject::Find(std::string_view path) const {
    const SceneObject* at = this;
    while (at && !path.empty()) {
        const auto slash = path.find('/');
        const std::string_view step = path.substr(0, slash);
        path = slash == path.npos ? std::string_view() : path.substr(slash + 1);
        if (step == "..") {
            at = at->parent;
            continue;
        }
        const auto found = std::find_if(at->children.begin(), at->children.end(),
                                        [step](const auto& child) { return child->name == step; });
        at = found == at->children.end() ? nullptr : found->get();
    }
    return const_cast<SceneObject*>(at);
}

SceneObject& SceneObject::Need(std::string_view path) const {
    if (SceneObject* found = Find(path)) return *found;
    throw MissingReference(Path() + " has no " + std::string(path));
}

void SceneObject::ThrowMissingComponent(const std::type_info& type) const {
    throw MissingReference(Path() + " has no " + TypeName(type));
}

SceneObject* SceneObject::FindDescendant(std::string_view wanted) const {
    for (const auto& child : children)
        if (child->name == wanted) return child.get();
    for (const auto& child : children)
        if (SceneObject* found = child->FindDescendant(wanted)) return found;
    return nullptr;
}

// The caller must hold the result, or the object is freed with everything below it. `scene` still
// names the old scene afterwards, although none of its lists contains the object.
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto place = siblings.begin() + SiblingIndex();
    // Moved out first, so that `erase` removes an empty pointer instead of freeing the object.
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    parent = nullptr;
    return self;
}

void SceneObject::SetScene(Scene* newScene) {
    scene = newScene;
    for (const auto& child : children) child->SetScene(newScene);
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPosition) {
    if (newParent == parent) return;
    // `IsBelow` is also true for the object itself, so it can't become its own parent. This throws
    // before anything has changed.
    if (newParent && newParent->IsBelow(*this))
        throw InvalidOperationException(Path() + " can't be moved below itself");
    // Takes off the clip's change while the place is measured, so that it doesn't end up in the
    // object's own values. `SetPose` puts it back below.
    const Pose added = std::exchange(pose, {});
    MarkMoved();
    const Affine before = WorldTransform();
    const Vec2 size = LocalRect().size;
    std::unique_ptr<SceneObject> self = Detach();
    parent = newParent;
    // Without a new parent, the object becomes a root of the scene it is already in.
    if (newParent) SetScene(newParent->scene);
    if (parent && parent->rect && !rect) rect.emplace();
    Siblings().push_back(std::move(self));
    worldKnown = true;  // otherwise MarkMoved would skip the objects below
    MarkMoved();
    if (keepWorldPosition) {
        // Finds the transform that, below the new parent, gives the same place in the world as
        // before.
        const Affine around = parent ? parent->WorldTransform().Inverse() : Affine{};
        const Affine local = around * before;
        // (a, b) is where the x axis points. If it is (0, 2), the rotation is 90 degrees and
        // scale.x is 2.
        rotation = std::atan2(local.b, local.a) * 57.29577951308232f;
        scale = {std::hypot(local.a, local.b), std::hypot(local.c, local.d)};
        // A negative determinant means that the object is mirrored, which `hypot` can't show. A
        // scale of (-1, 1) comes back as half a turn with a scale of (1, -1), which looks the
        // same.
        if (local.a * local.d - local.b * local.c < 0) scale.y = -scale.y;
        if (rect) {
            // The difference in brackets is the part of the size that comes from the anchors. If
            // the object was 100 wide and its anchors now span 300, `size` becomes -200, and it is
            // still 100 wide.
            rect->size = size - (LocalRect().size - rect->size);
            MarkMoved();
        }
        SetWorldPosition({before.tx, before.ty});
    }
    SetPose(added);
    RefreshActive();
}

std::size_t SceneObject::SiblingIndex() const {
    // Search from the end, because most objects that are destroyed are new.
    const auto& siblings = Siblings();
    const auto isThis = [this](const auto& one) { return one.get() == this; };
    // Counts back from the reverse iterator: for the last of five objects, 5 - 0 - 1 = 4. The
    // object must be in the list.
    return siblings.rend() - std::find_if(siblings.rbegin(), siblings.rend(), isThis) - 1;
}

void SceneObject::SetSiblingIndex(std::size_t index) {
    auto& siblings = Siblings();
    const std::size_t from = SiblingIndex();
    // An index that is too large means the last place. The rotations below shift just the objects
    // between both places: moving A in A B C D to 2 gives B C A D.
    const std::size_t to = std::min(index, siblings.size() - 1);
    const auto first = siblings.begin();
    if (from < to) std::rotate(first + from, first + from + 1, first + to + 1);
    if (to < from) std::rotate(first + to, first + from, first + from + 1);
}

std::string SceneObject::Path() const { return parent ? parent->Path() + "/" + name : name; }

// An object counts as below itself.
bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* at = this; at; at = at->parent)
        if (at == &other) return true;
    return false;
}

void SceneObject::KeepAcrossScenes() {
    if (parent) SetParent(nullptr);
    Scene* kept = Scenes::PersistentScene();
    if (scene == kept) return;
    // Must come before `SetScene`, because a root finds the list that owns it through `scene`.
    std::unique_ptr<SceneObject> self = Detach();
    SetScene(kept);
    kept->roots.push_back(std::move(self));
}

// --- active and hidden

void SceneObject::SetActive(bool on) {
    activeSelf = on;
    RefreshActive();
}

// Updates the flags in the whole tree first, so that components that wake find the other objects active.
void SceneObject::MarkActive(std::vector<WeakRef<SceneObject>>& changed) {
    // Parents are updated before their children, which read `parent->active` here. If the flag
    // stays the same, nothing changes for the children either, so the search stops.
    const bool now = activeSelf && !beingBuilt && !ending && (!parent || parent->active);
    if (now == active) return;
    active = now;
    changed.emplace_back(this);
    for (const auto& child : children) child->MarkActive(changed);
}

void SceneObject::RefreshActive() {
    std::vector<WeakRef<SceneObject>> changed;
    MarkActive(changed);
    for (const WeakRef<SceneObject>& one : changed) {
        // A component that was notified earlier in this loop may have destroyed this object or
        // switched it again. So the reference is checked, and the current flag decides what
        // happens.
        SceneObject* object = one.Get();
        if (!object) continue;
        if (object->active)
            object->WakeComponents();
        else
            Routines::StopAll(object);
        // `Wake` may have destroyed the object. All its components wake before the first of them
        // is enabled.
        if (object->Exists()) object->SwitchComponents();
    }
}

// Copies the list, because components may destroy themselves or add others while they are notified.
static auto ListOf(const auto& components) {
    boost::container::small_vector<WeakRef<Component>, 4> all;
    for (const auto& component : components) all.emplace_back(component.get());
    return all;
}

void SceneObject::WakeComponents() {
    for (const WeakRef<Component>& one : ListOf(components)) {
        Component* component = one.Get();
        if (!component || component->woken) continue;
        // Set before the call, so that a component isn't woken twice if its `Wake` causes another
        // refresh.
        component->woken = true;
        component->CallAndLogErrors("Wake", &Component::Wake);
    }
}

void SceneObject::SwitchComponents() {
    for (const WeakRef<Component>& one : ListOf(components))
        if (Component* component = one.Get()) Switch(*component);
}

void SceneObject::Switch(Component& component) {
    const bool on = active && component.enabled && component.woken;
    if (on == component.running) return;
    // Set before the component is notified, so that a nested call sees the new state and doesn't
    // notify it again.
    component.running = on;
    if (!on) {
        component.CallAndLogErrors("Disabled", &Component::Disabled);
        return;
    }
    component.runningSince = Clock::Frame();
    if (component.steps & (Component::HasUpdate | Component::HasLateUpdate | Component::HasFixedUpdate))
        World::AddRunning(component);
    if (!component.started && (component.steps & Component::HasStart)) World::AddStart(component);
    component.CallAndLogErrors("Enabled", &Component::Enabled);
}

void SceneObject::Attach(std::unique_ptr<Component> made, unsigned steps) {
    Component& component = *made;
    component.object = this;
    component.steps = steps;
    components.push_back(std::move(made));
    // On a hidden object, the component sleeps until `RefreshActive` wakes it.
    if (!active) return;
    component.woken = true;
    component.CallAndLogErrors("Wake", &Component::Wake);
    // `Wake` may destroy the component, as `SceneInstance` does with a duplicate.
    if (component.Exists()) Switch(component);
}

// --- destruction

void SceneObject::EndComponents() {
    // From here on, `MarkActive` can't make the object active again, and another `Destroy` returns
    // at once.
    ending = true;
    active = false;
    SwitchComponents();
    for (const WeakRef<Component>& one : ListOf(components))
        if (Component* component = one.Get(); component && std::exchange(component->woken, false))
            component->CallAndLogErrors("Destroyed", &Component::Destroyed);
    // Uses an index, because components may add children while they are notified, which can move
    // the list. Those children are ended, too.
    for (std::size_t index = 0; index < children.size(); ++index) children[index]->EndComponents();
}

// Runs after the whole tree was notified, so that components can still reach each other through
// references in `Destroyed`.
void SceneObject::ExpireTree() {
    Routines::StopAll(this);
    Expire();
    for (const auto& component : components) component->Expire();
    for (const auto& child : children) child->ExpireTree();
}

void SceneObject::Destroy() {
    if (!Exists() || ending) return;
    EndComponents();
    ExpireTree();
    // The children stay attached to the object, so the whole tree is freed together.
    World::FreeAfterFrame(Detach());
}

// --- position

void SceneObject::MarkMoved() {
    // If the position of this object is unknown, so are the positions of all objects below it.
    if (!worldKnown) return;
    worldKnown = false;
    // Objects below can be skipped once one is unknown, because `UpdateTransform` always brings
    // the parent up to date before the child.
    for (const auto& child : children) child->MarkMoved();
}

void SceneObject::UpdateTransform() const {
    if (worldKnown) return;
    Vec2 origin = position;
    if (rect) {
        Rect around;
        if (parent && parent->rect) around = parent->LocalRect();
        // In a parent of 200 x 100 with a central pivot, `around` starts at (-100, -50). Anchors
        // from (0, 0) to (1, 0) give a span of (200, 0). With a size of (-20, 30), the result is
        // 180 x 30, and with `at` (0, 15) and a central pivot, the origin is (0, -35), so the
        // lower edge touches the parent's.
        const Vec2 from = around.position + rect->anchorMin * around.size;
        const Vec2 span = (rect->anchorMax - rect->anchorMin) * around.size;
        rectSize = span + rect->size;
        origin = from + span * rect->pivot + rect->at;
    }
    world = Affine::Place(origin + pose.shift, rotation + pose.turn, scale * pose.stretch);
    if (parent) world = parent->WorldTransform() * world;
    worldKnown = true;
}

const Affine& SceneObject::WorldTransform() const {
    UpdateTransform();
    return world;
}

void SceneObject::SetPosition(Vec2 place) {
    if (rect) return SetAnchoredPosition(place);
    if (place == position) return;
    position = place;
    MarkMoved();
}
void SceneObject::SetRotation(float degrees) {
    if (degrees == rotation) return;
    rotation = degrees;
    MarkMoved();
}
void SceneObject::SetScale(Vec2 factor) {
    if (factor == scale) return;
    scale = factor;
    MarkMoved();
}
void SceneObject::SetPose(const Pose& added) {
    if (added == pose) return;
    pose = added;
    MarkMoved();
}
// Needs no `MarkMoved`, because `WorldDepth` adds up the depths on each call.
void SceneObject::SetDepth(float value) { depth = value; }

Vec2 SceneObject::WorldPosition() const {
    const Affine& place = WorldTransform();
    return {place.tx, place.ty};
}
void SceneObject::SetWorldPosition(Vec2 place) {
    const Vec2 wanted = parent ? parent->ToLocal(place) : place;
    if (!rect) return SetPosition(wanted);
    const Vec2 now = parent ? parent->ToLocal(WorldPosition()) : WorldPosition();
    // `now` contains the clip's shift, so it is added back, and the shift then comes on top of the
    // wanted place, as it does without a rectangle. With `at` 10, a shift of 5 and `now` 15, a
    // wanted 40 gives 10 + 40 - 15 + 5 = 40.
    SetAnchoredPosition(rect->at + wanted - now + pose.shift);
}
float SceneObject::WorldDepth() const { return parent ? parent->WorldDepth() + depth : depth; }

void SceneObject::SetRect(const AnchoredRect& place) {
    if (rect == place) return;
    rect = place;
    MarkMoved();
}
void SceneObject::SetAnchoredPosition(Vec2 place) {
    // An object without a rectangle gets a centred one here.
    AnchoredRect moved = rect.value_or(AnchoredRect{});
    moved.at = place;
    SetRect(moved);
}
Rect SceneObject::LocalRect() const {
    if (!rect) return {};
    // Brings `rectSize` up to date. With a size of 100 x 40 and a pivot of (0.5, 0), the rectangle
    // starts at (-50, 0).
    UpdateTransform();
    return {-(rect->pivot * rectSize), rectSize};
}
Rect SceneObject::WorldRect() const {
    const Rect local = LocalRect();
    const Affine& place = WorldTransform();
    // All four corners are needed, because any of them can be outermost once the object is turned.
    // A 2 x 2 square turned by 45 degrees gives a box about 2.83 wide.
    const Vec2 corners[] = {place * local.position, place * Vec2{local.Right(), local.position.y},
                            place * Vec2{local.position.x, local.Top()}, place * Vec2{local.Right(), local.Top()}};
    Vec2 least = corners[0], most = corners[0];
    for (Vec2 corner : corners) {
        least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
        most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
    }
    return {least, most - least};
}

}  // namespace engine
