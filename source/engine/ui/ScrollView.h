#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine {

// Scrolls its content. Add a Mask to clip the content, or a FadingMask to fade it out where there is more. If the
// content is anchored at the upper left corner of the view, (0, 0) is its first position.
class ScrollView : public Control {
public:
    WeakRef<SceneObject> content;
    bool horizontal = false;
    bool vertical = true;

    // The scroll position: x from 0 (left) to 1 (right), y from 0 (bottom, the end) to 1 (top, the start)
    Vec2 Position() const;
    void SetPosition(Vec2 part);
    void SetVerticalPosition(float part) { SetPosition({Position().x, part}); }
    void Stop() { speed = remainingScroll = {}; }
    // Scrolls down smoothly until a part of the content is visible, for example because it has just grown. If the part
    // is larger than the view, shows its start.
    void Reveal(SceneObject& part);
    Vec2 ViewSize() const;

    void TouchBegan(Vec2 point) override;
    void TouchMoved(Vec2 point) override;
    void TouchEnded() override;
    bool WheelTurned(Vec2 notches) override;
    bool TakesDrags() const override { return interactable; }
    bool TakesTaps() const override { return false; }
    void Update() override;
    void LateUpdate() override;
    void Disabled() override;

private:
    Rect RectOf(const SceneObject& part) const;
    Rect ContentRect() const { return RectOf(*content); }
    Routine GlideTo(WeakRef<SceneObject> part);
    Vec2 Overshoot() const;
    void MoveContent(Vec2 by);

    bool held = false;
    Vec2 last;     // position of the finger in the view
    Vec2 dragged;  // distance since the last frame
    Vec2 speed;
    Vec2 remainingScroll;  // distance that the wheel still has to scroll
};
BOOST_DESCRIBE_STRUCT(ScrollView, (Control), (content, horizontal, vertical))

}  // namespace engine
