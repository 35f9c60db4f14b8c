#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/draw/FadingMask.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(ScrollView);

constexpr float friction = 3;        // how fast the speed decreases, per second
constexpr float springBack = 12;     // how fast the content returns from beyond its end, per second
constexpr float pullPastEnd = 0.4f;  // how far the content follows a finger that pulls it beyond its end
constexpr float slowest = 20;
constexpr float wheelNotch = 160;
constexpr float wheelPace = 18;  // how fast the content follows the wheel, per second
constexpr float fadeLength = 80;

Vec2 ScrollView::ViewSize() const { return Object().LocalRect().size; }

// Returns the rectangle relative to the lower left corner of the view.
Rect ScrollView::RectOf(const SceneObject& part) const {
    const Rect view = Object().LocalRect();
    const Rect rect = part.LocalRect();
    const Vec2 least = Object().ToLocal(part.ToWorld(rect.position));
    const Vec2 most = Object().ToLocal(part.ToWorld({rect.Right(), rect.Top()}));
    return {least - view.position, most - least};
}

// Returns how far the content must move to fill the view. If it is smaller than the view, it belongs at the start.
Vec2 ScrollView::Overshoot() const {
    const Vec2 view = ViewSize();
    const Rect rect = ContentRect();
    Vec2 back;
    if (horizontal)
        back.x = rect.size.x <= view.x ? -rect.position.x
                                       : std::max(0.0f, view.x - rect.Right()) - std::max(0.0f, rect.position.x);
    if (vertical)
        back.y = rect.size.y <= view.y ? view.y - rect.Top()
                                       : std::max(0.0f, view.y - rect.Top()) - std::max(0.0f, rect.position.y);
    return back;
}

void ScrollView::MoveContent(Vec2 by) {
    if (!horizontal) by.x = 0;
    if (!vertical) by.y = 0;
    if (by == Vec2{}) return;
    content->SetAnchoredPosition(content->GetRect().at + by);
}

Vec2 ScrollView::Position() const {
    if (!content) return {0, 1};
    const Rect rect = ContentRect();
    const Vec2 hidden = rect.size - ViewSize();
    return {hidden.x > 0 ? std::clamp(-rect.position.x / hidden.x, 0.0f, 1.0f) : 0,
            hidden.y > 0 ? std::clamp(-rect.position.y / hidden.y, 0.0f, 1.0f) : 1};
}

void ScrollView::SetPosition(Vec2 part) {
    if (!content) return;
    Stop();
    const Rect rect = ContentRect();
    const Vec2 hidden = rect.size - ViewSize();
    MoveContent({hidden.x > 0 ? -part.x * hidden.x - rect.position.x : 0,
                 hidden.y > 0 ? -part.y * hidden.y - rect.position.y : 0});
    MoveContent(Overshoot());
}

void ScrollView::Reveal(SceneObject& part) { StartRoutine(GlideTo(&part)); }

Routine ScrollView::GlideTo(WeakRef<SceneObject> part) {
    co_await NextFrame();  // wait for the layout
    if (!part || held) co_return;
    const Rect rect = RectOf(*part);
    if (rect.position.y < 0) remainingScroll.y = std::min(-rect.position.y, ViewSize().y - rect.Top());
}

void ScrollView::TouchBegan(Vec2 point) {
    held = true;
    last = Object().ToLocal(point);
    dragged = {};
    Stop();
}

void ScrollView::TouchMoved(Vec2 point) {
    if (!content) return;
    const Vec2 now = Object().ToLocal(point);
    Vec2 by = now - last;
    last = now;
    const Vec2 back = Overshoot();
    if (back.x != 0) by.x *= pullPastEnd;
    if (back.y != 0) by.y *= pullPastEnd;
    dragged += by;
    MoveContent(by);
}

void ScrollView::TouchEnded() { held = false; }

// A normal wheel also scrolls lists that can only move sideways.
bool ScrollView::WheelTurned(Vec2 notches) {
    if (held) return true;
    speed = {};
    remainingScroll = remainingScroll - wheelNotch * (vertical ? notches : Vec2{notches.x - notches.y, 0});
    return true;
}

void ScrollView::Update() {
    if (!content || !content->HasRect()) return;
    const float seconds = Clock::UnscaledFrameTime();
    if (seconds <= 0) return;
    if (held) {
        speed = Lerp(speed, dragged / seconds, std::min(1.0f, 15 * seconds));
        dragged = {};
        return;
    }
    const Vec2 back = Overshoot();
    if (back.x != 0) speed.x = 0;
    if (back.y != 0) speed.y = 0;
    // The wheel can't scroll beyond the ends.
    if (remainingScroll != Vec2{}) {
        const Vec2 step =
            Length(remainingScroll) < 1 ? remainingScroll : remainingScroll * std::min(1.0f, wheelPace * seconds);
        remainingScroll = remainingScroll - step;
        MoveContent(step);
        const Vec2 past = Overshoot();
        MoveContent(past);
        if (past != Vec2{}) remainingScroll = {};
        return;
    }
    // Move the last half unit in one step, so that the content comes to a stop.
    const float part = Length(back) < 0.5f ? 1 : std::min(1.0f, springBack * seconds);
    MoveContent(speed * seconds + back * part);
    speed = speed * std::exp(-friction * seconds);
    if (Length(speed) < slowest) speed = {};
}

void ScrollView::LateUpdate() {
    auto* mask = Object().Get<FadingMask>();
    if (!mask || !vertical || !content || !content->HasRect()) return;
    const Rect rect = ContentRect();
    const auto fading = [](float hidden) { return std::clamp(hidden, 0.0f, fadeLength); };
    mask->above = fading(rect.Top() - ViewSize().y);
    mask->below = fading(-rect.position.y);
}

void ScrollView::Disabled() {
    held = false;
    Stop();
}

}  // namespace engine
