/*
 * Turns pointer input into calls on controls, once per frame, and lists what the player can see.
 * Both rest on one walk through the canvases from front to back, which carries the clipping,
 * opacity and touchability collected from the parents. A press remembers the control under the
 * finger and the nearest one that takes drags; a move may hand the touch from the first to the
 * second, and a release clicks the control if the finger is still over it. All of this shares a
 * single state, so there is one touch at a time.
 */
#include "engine/ui/Touch.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Control.h"

namespace engine {
namespace {

// If the finger moves further than this, it drags a list instead of tapping something in it. The first limit is in
// inches. The second is in units of the canvas, and is used if the density of the screen is unknown.
constexpr float inchDragThresh = 0.1f;
constexpr float dragThreshold = 24;

struct State {
    WeakRef<Control> pressed;  // handles the current touch
    // May be the same control as `pressed`, for example a slider, which then follows the finger
    // without a threshold.
    WeakRef<Control> dragged;  // takes over when the finger moves
    WeakRef<SceneObject> selected;
    Vec2 start;
};
State state;

Control* ControlOn(const SceneObject& object) {
    for (const auto& component : object.Components())
        if (auto* control = dynamic_cast<Control*>(component.get()))
            if (control->Exists() && control->IsEnabled() && control->CatchesTouches()) return control;
    return nullptr;
}

template <class Predicate>
Control* FindControl(SceneObject* from, Predicate isWanted) {
    // Climbs from the object to its parents, so the innermost suitable control wins. Each object
    // offers only its first enabled control that catches touches.
    for (SceneObject* at = from; at; at = at->Parent())
        if (Control* control = ControlOn(*at); control && isWanted(*control)) return control;
    return nullptr;
}
Control* FindControl(SceneObject* from) {
    return FindControl(from, [](const Control&) { return true; });
}

bool CatchesTouches(const SceneObject& object) {
    const auto* image = object.Get<Image>();
    return (image && image->IsEnabled() && image->catchesTouches) || ControlOn(object);
}

// The clipping, opacity and touchability that an object gets from its parents.
struct Window {
    Rect clip;
    float alpha = 1;
    bool touchable = true;
};

// Rectangles that don't meet give a size of 0 instead of a negative one: 0 to 10 and 20 to 30
// start at 20 with a width of max(0, 10 - 20) = 0.
Rect Overlap(const Rect& a, const Rect& b) {
    const Vec2 least{std::max(a.position.x, b.position.x), std::max(a.position.y, b.position.y)};
    return {least,
            {std::max(0.0f, std::min(a.Right(), b.Right()) - least.x),
             std::max(0.0f, std::min(a.Top(), b.Top()) - least.y)}};
}

// Takes the window by value, so that what one object adds reaches its children but not its
// siblings.
Window Narrow(const SceneObject& object, Window window) {
    for (const auto& component : object.Components()) {
        const auto* graphic = dynamic_cast<const Graphic*>(component.get());
        if (!graphic || !graphic->Exists() || !graphic->IsEnabled()) continue;
        window.alpha *= graphic->GroupAlpha();
        if (graphic->ClipsToRect()) window.clip = Overlap(window.clip, object.WorldRect());
        if (const auto* group = dynamic_cast<const CanvasGroup*>(graphic)) window.touchable &= group->blocksTouches;
    }
    return window;
}

// Visits the objects of a canvas from front to back, until `visit` returns true.
template <class Visit>
bool VisitTree(SceneObject& object, const Window& around, Visit& visit) {
    const Window window = Narrow(object, around);
    const auto& children = object.Children();
    // Later children are in front of earlier ones, and all of them are in front of their parent,
    // which is therefore visited last.
    for (std::size_t index = children.size(); index-- > 0;) {
        SceneObject& child = *children[index];
        // A nested canvas is skipped here because VisitFromFront visits canvases by their own
        // order.
        if (child.IsActive() && !child.Get<Canvas>() && VisitTree(child, window, visit)) return true;
    }
    return visit(object, window);
}

template <class Visit>
void VisitFromFront(Visit visit) {
    const Camera* camera = Camera::Main();
    const Rect view = camera ? camera->View() : Rect{{-1e6f, -1e6f}, {2e6f, 2e6f}};
    for (Canvas* canvas : Canvas::FrontToBack()) {
        Window window{view, 1, canvas->catchesTouches};
        // The walk starts at the canvas itself, so the groups above a nested canvas must be
        // applied here. Clipping by those parents isn't: each canvas starts with the whole view.
        for (const SceneObject* above = canvas->Object().Parent(); above; above = above->Parent()) {
            const auto* group = above->Get<CanvasGroup>();
            if (!group || !group->IsEnabled()) continue;
            window.alpha *= group->alpha;
            window.touchable &= group->blocksTouches;
        }
        if (VisitTree(canvas->Object(), window, visit)) return;
    }
}

void EndTouch() {
    // Clears `pressed` before the call, so that a control that causes another EndTouch from
    // TouchEnded isn't told twice.
    if (Control* control = std::exchange(state.pressed, {}).Get()) CatchAndLog("touch", [&] { control->TouchEnded(); });
}

bool IsDrag(const SceneObject& list, Vec2 from, Vec2 to) {
    const float density = Device::Facts().ScreenDpi;
    const Camera* camera = Camera::Main();
    if (density <= 0 || !camera) return Distance(list.ToLocal(to), list.ToLocal(from)) >= dragThreshold;
    // At 326 dots per inch the limit is 32.6, rounded up to 33, measured on the screen and so
    // independent of the zoom of the camera.
    return Distance(camera->WorldToScreen(to), camera->WorldToScreen(from)) >= std::ceil(density * inchDragThresh);
}

void Press(Vec2 point) {
    EndTouch();
    SceneObject* touched = Touch::At(point);
    Control* control = FindControl(touched);
    Control* dragged = FindControl(touched, [](const Control& one) { return one.TakesDrags(); });
    // Set before the return below, so that a list can still be dragged by a button that can't be
    // touched at the moment.
    state.dragged = dragged && dragged->CanBeTouched() ? dragged : nullptr;
    state.start = point;
    if (!control || !control->CanBeTouched()) return;
    state.pressed = control;
    state.selected = &control->Object();
    CatchAndLog("touch", [&] { control->TouchBegan(point); });
}

void Move(Vec2 point) {
    // A control that is disabled or covered by a delay during the touch loses it at once, and
    // won't be clicked on release.
    if (state.pressed && !state.pressed->CanBeTouched()) EndTouch();
    if (state.dragged && state.dragged != state.pressed) {
        SceneObject& list = state.dragged->Object();
        // Until the finger has moved far enough, the pressed control gets no moves either, since
        // the touch may still become a drag.
        if (!IsDrag(list, state.start, point)) return;
        EndTouch();
        state.pressed = state.dragged;
        // The list starts at the current point, not at `start`, so it doesn't jump by the distance
        // that was needed to recognize the drag. From now on both references are equal and this
        // block is skipped.
        CatchAndLog("touch", [&] { state.pressed->TouchBegan(point); });
    }
    if (Control* control = state.pressed.Get()) CatchAndLog("touch", [&] { control->TouchMoved(point); });
}

void Release(Vec2 point) {
    // Handles the last movement first, because it may still turn the tap into a drag and replace
    // `pressed`, which is read next.
    Move(point);
    const WeakRef<Control> control = state.pressed;
    // Must be decided before EndTouch, whose TouchEnded may move, hide or destroy the control. The
    // weak reference is checked again before the click for the same reason.
    const bool over = control && FindControl(Touch::At(point)) == control.Get();
    EndTouch();
    state.dragged = {};
    if (over && control) CatchAndLog("click", [&] { control->Click(); });
}

void TurnWheel(Vec2 notches) {
    // The search serves as a loop: a control that refuses the wheel, or throws, passes it on to
    // the next one above it.
    FindControl(Touch::At(Touch::WorldPoint()), [notches](Control& one) {
        bool taken = false;
        CatchAndLog("wheel", [&] { taken = one.CanBeTouched() && one.WheelTurned(notches); });
        return taken;
    });
}

// Initializing this constant registers the step; the comma operator discards the result of the
// call and yields true.
const bool readsInput = (World::OnFrameStep(FrameStep::Input,
                                            [] {
                                                Input::Advance();
                                                if (Input::PointerPressed())
                                                    Press(Touch::WorldPoint());
                                                else if (Input::PointerHeld())
                                                    Move(Touch::WorldPoint());
                                                // Not an `else`, so that a tap that begins and ends
                                                // within one frame is both pressed and released.
                                                if (Input::PointerReleased()) Release(Touch::WorldPoint());
                                                if (Input::Wheel() != Vec2{}) TurnWheel(Input::Wheel());
                                                BackKey::Read();
                                            }),
                         true);

std::string PlainText(const Label& label) {
    if (!label.rich) return label.text;
    std::string plain;
    bool inTag = false;
    for (std::size_t index = 0; index < label.text.size(); ++index) {
        const char letter = label.text[index];
        // A "<" without a later ">" is ordinary text: "<b>Hi</b>" becomes "Hi", but "2 < 3" stays
        // as it is.
        if (letter == '<' && label.text.find('>', index) != std::string::npos) inTag = true;
        if (!inTag) plain += letter;
        if (letter == '>') inTag = false;
    }
    return plain;
}

std::string TextOn(const SceneObject& object) {
    std::vector<Label*> labels;
    object.CollectInChildren(labels);
    std::string text;
    for (const Label* label : labels) {
        if (!label->IsEnabled() || label->text.empty()) continue;
        if (!text.empty()) text += ' ';
        text += PlainText(*label);
    }
    return text;
}

// Returns the control that a tap on this point would reach, provided that the object belongs to
// it. Something else in front, or a control that can't be touched, gives `nullptr`.
Control* TappedThrough(const SceneObject& object, Vec2 middle) {
    Control* control = FindControl(Touch::At(middle));
    return control && control->TakesTaps() && control->CanBeTouched() && object.IsBelow(control->Object()) ? control
                                                                                                           : nullptr;
}

}  // namespace

Vec2 Touch::WorldPoint() {
    const Camera* camera = Camera::Main();
    return camera ? camera->ScreenToWorld(Input::Pointer()) : Input::Pointer();
}

SceneObject* Touch::At(Vec2 worldPoint) {
    SceneObject* found = nullptr;
    VisitFromFront([&](SceneObject& object, const Window& window) {
        // Returning false lets the search go on behind this object, so images that don't catch
        // touches are transparent to them.
        if (!window.touchable || !window.clip.Contains(worldPoint) || !CatchesTouches(object)) return false;
        if (object.WorldTransform().IsFlat() || !object.LocalRect().Contains(object.ToLocal(worldPoint))) return false;
        found = &object;
        return true;
    });
    return found;
}

bool Touch::IsOnInterface() { return At(WorldPoint()) != nullptr; }
SceneObject* Touch::Selected() { return state.selected.Get(); }

std::vector<VisibleElement> FindVisibleElements() {
    std::vector<VisibleElement> seen;
    const Camera* camera = Camera::Main();
    VisitFromFront([&](SceneObject& object, const Window& window) {
        const Vec2 middle = object.WorldRect().Center();
        // The middle stands for the whole element, because that is where it would be tapped. An
        // element whose middle is clipped is left out even if an edge shows.
        if (window.alpha <= 0.01f || !window.clip.Contains(middle)) return false;
        const auto add = [&](std::string text, bool isControl) {
            seen.push_back(
                {object.Path(), std::move(text), isControl, false, camera ? camera->WorldToScreen(middle) : middle});
        };
        const Control* control = ControlOn(object);
        if (control && TappedThrough(object, middle) == control) {
            add(TextOn(object), true);
            return false;
        }
        // Leave out texts on controls, because they are reported with the control.
        const auto* label = object.Get<Label>();
        if (label && label->IsEnabled() && !label->text.empty() && !TappedThrough(object, middle)) {
            add(PlainText(*label), false);
            // No tap reaches a control through this text, so one found above it must be covered or
            // disabled. Plain text has none.
            seen.back().outOfReach = FindControl(&object, [](const Control& one) { return one.TakesTaps(); });
        }
        return false;
    });
    return seen;
}

bool IsNamed(std::string_view path, std::string_view name) {
    const auto takeLast = [](std::string_view& words) {
        // "Menu/Goals/Play" yields "Play" and leaves "Menu/Goals"; "Play" alone yields itself and
        // leaves nothing.
        const std::size_t from = words.rfind('/') + 1;  // 0 if there is only one part
        const std::string_view last = words.substr(from);
        words = words.substr(0, std::max<std::size_t>(from, 1) - 1);
        return last;
    };
    const std::string_view last = takeLast(path), own = takeLast(name);
    // The last part is empty for a name such as "Goals/", which then accepts any last part of the
    // path.
    if (!own.empty() && own != last) return false;
    // Each remaining part of the name skips parts of the path until it meets its equal.
    // "Menu/Play" matches "Menu/Goals/Play": "Goals" is skipped, then "Menu" is found. If the path
    // runs out first, the name doesn't match.
    while (!name.empty())
        for (const std::string_view around = takeLast(name); takeLast(path) != around;)
            if (path.empty()) return false;
    return true;
}

}  // namespace engine
