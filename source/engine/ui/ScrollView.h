#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine {

// Moves its content under the finger, which may be larger than the view. Add a Mask to cut off what stands out, or a
// FadingMask to let it fade where there is more.
// Content that hangs from the view's upper left corner scrolls from the anchored position 0 0.
class ScrollView : public Control {
public:
    WeakRef<SceneObject> content;
    bool horizontal = false;
    bool vertical = true;

    // How far it has come: x from 0 (left) to 1 (right), y from 0 (the end, at the bottom) to 1 (the start).
    Vec2 Position() const;
    void SetPosition(Vec2 part);
    void SetVerticalPosition(float part) { SetPosition({Position().x, part}); }
    void Stop() { speed = wheeled = {}; }
    // Glides until a part of the content is seen that has just grown; of a large one, its start.
    void Reveal(SceneObject& part);
    // The view's own size: what is seen of the content.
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
    Vec2 last;    // of the finger, in the view
    Vec2 pulled;  // since the last frame
    Vec2 speed;
    Vec2 wheeled;  // what is left of the way that the wheel asked for
};
BOOST_DESCRIBE_STRUCT(ScrollView, (Control), (content, horizontal, vertical))

}  // namespace engine
